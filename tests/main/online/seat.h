#pragma once

#include "foundation/text/base64.h"
#include "net/match/protocol/input_sync_consts.h"
#include "net/match/services/encoded_records.h"
#include "net/match/services/services.h"
#include "peers/test_services.h"
#include "protostore/json/tessel_json.h"
#include "simulation/io/world_io.h"

namespace grindle {

// A place in somebody's room, from which anything may be sent.
class Seat {
  public:
    using Bits = std::vector<uint8_t>;

    explicit Seat(TestServices& services) : services_(services) {}

    void Enter(const std::string& room, const WorldPlayerTO& player) {
        JoinMatchRequest request;
        request.varnel = player.varnel;
        request.roomId = room;
        request.profile = ToBase64(player);
        TakePlace(*services_.matches.Answer("/join", TesselJson::Serialize(&request)));
    }
    // Opens a room and returns its id, by which others have to ask for it.
    std::string Open(const WorldSetupTO& setup, const WorldPlayerTO& player) {
        QuickMatchRequest request;
        request.varnel = player.varnel;
        request.shard = player.varnel;
        request.maxPlayers = 10;
        request.levelSetup = ToBase64(setup);
        request.profile = ToBase64(player);
        return TakePlace(*services_.matches.Answer("/quick", TesselJson::Serialize(&request)));
    }
    int Number() const { return line_ ? line_->player : 0; }

    static Bits JoinAs(int team, const WorldPlayerTO& player) {
        BufferIO join;
        join.Write(team);
        join.Write(false);
        join.WriteSized(player.ToBytes());
        return join.GetBytes(0);
    }
    // Joins that team, or any for -1.
    void Play(int team, const WorldPlayerTO& player) {
        Tell(WorldIO::CODE_JOIN_TEAM, JoinAs(team, player));
    }
    // Cuts the player's line.
    void Vanish() const { services_.matches.Miss(line_); }

    void Tell(uint8_t code, const Bits& payload) {
        BufferIO message;
        message.Write(code);
        message.WriteSized(payload);
        SendRaw(message.GetBytes(0));
    }
    // Sends these bytes. Throws when the relay hangs up.
    void SendRaw(const Bits& bytes) { services_.matches.Receive(line_, bytes); }

  private:
    std::string TakePlace(const std::string& answer) {
        const auto seat = TesselJson::Deserialize<QuickMatchResponse>(answer);
        line_ = std::make_shared<RelayLine>();
        line_->send = [](std::span<const uint8_t>) {};
        Tell(InputSyncConsts::REQUEST_AUTHENTICATE, *FromBase64(seat->authPayload));
        Tell(InputSyncConsts::REQUEST_SYNC_CODE, {0});
        return seat->roomId;
    }

    TestServices& services_;
    RelayLinePtr line_;
};

}  // namespace grindle
