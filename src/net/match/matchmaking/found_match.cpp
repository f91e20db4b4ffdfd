#include "net/match/matchmaking/found_match.h"

#include "foundation/logging/logger.h"
#include "foundation/text/base64.h"
#include "net/match/contract/network_setup.h"
#include "net/match/protocol/multiplayer_log.h"
#include "net/match/services/services.h"
#include "protostore/json/tessel_json.h"

namespace grindle {

RoomResult FailureOf(const GameWebService::Request& request) {
    return request.responseCode != 0 ? RoomResult::ServerError : RoomResult::FailedDueToConnection;
}

FoundMatch::FoundMatch(const GameWebService::Request& answer, const IMatchApp& app) {
    result = RoomResult::FailedDueToConnection;
    if (answer.HasResponseError()) return;
    result = FailureOf(answer);
    try {
        const auto match = answer.GetDeserializedResponse<QuickMatchResponse>();
        const auto payload = FromBase64(match->authPayload);
        if (!payload) throw Error("The authentication is no Base64.");
        joinInfo.authPayload = Bytes(payload->begin(), payload->end());
        joinInfo.roomId = match->roomId;
        joinInfo.udpHostAndPort = match->udpServer;
        joinInfo.tcpHostAndPort = match->tcpServer;
        const SetupPtr setup = ReadNetworkSetup(match->levelSetup, app);
        Logger::InfoCh(kMultiplayerLog,
                       "Received world setup:", TesselJson::Serialize(setup.get()));
        joinInfo.setup = *setup;
        result = RoomResult::Success;
    } catch (const OtherVersionError&) {
        result = RoomResult::OtherVersion;
    } catch (const Error& error) {
        Logger::WarnCh(kMultiplayerLog, error);
    }
}

}  // namespace grindle
