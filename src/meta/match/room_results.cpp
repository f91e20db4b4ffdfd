#include "meta/match/room_results.h"

#include "app/constants/app_config.h"
#include "engine/container/container.h"
#include "foundation/core/errors.h"
#include "foundation/logging/logger.h"
#include "foundation/text/base64.h"
#include "foundation/text/percent_encoding.h"
#include "net/backend/game/game_uploads.h"
#include "protostore/json/game_web_service.h"

namespace grindle {
namespace {

constexpr const char* kRoom = "/room/";
constexpr double kLongestWait = 10;

// Reads what the service says of the room: nothing when it knows none. Throws when it has said
// nothing.
std::optional<RoomResponse> ReadRoom(const GameWebService::Request& answer) {
    constexpr int kNotFound = 404;
    if (answer.responseCode == kNotFound) return std::nullopt;
    if (answer.HasResponseError()) throw Error(answer.responseError);
    if (answer.responseString.empty()) return std::nullopt;
    return std::move(*answer.GetDeserializedResponse<RoomResponse>());
}

std::optional<WorldResultTO> ReadResult(const RoomResponse& room) {
    const auto bytes = FromBase64(room.result);
    if (!bytes || bytes->empty()) return std::nullopt;
    try {
        return std::move(*FromBytes<WorldResultTO>(*bytes));
    } catch (const Error& error) {
        Logger::Info("The room", room.roomId, "has no result that can be read:", error);
        return std::nullopt;
    }
}

}  // namespace

void RoomResults::Inject(Container& scope) {
    web_ = scope.Find<GameWebService>();
    deployment_ = scope.Find<const AppConfig>();
}

bool RoomResults::HasService() const {
    return !deployment_->GAME_SERVICE_URL.empty();
}

Routine RoomResults::Ask(std::string roomId, std::shared_ptr<Answer> answer) const {
    if (!HasService()) co_return;
    const auto request = std::make_shared<GameWebService::Request>(deployment_->GAME_SERVICE_URL +
                                                                   kRoom + PercentEncode(roomId));
    request->secondsGiven = kLongestWait;
    co_await web_->SendRequest(request);
    try {
        if (const auto room = ReadRoom(*request)) answer->result = ReadResult(*room);
    } catch (const Error& error) {
        Logger::Info("Nobody knows how the match has ended:", error);
        answer->isSilent = true;
    }
}

}  // namespace grindle
