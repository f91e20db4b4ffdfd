/*
 * Sets up screens for HUD tests on top of ScreenTest, with a matchmaking that has no rooms and no
 * connection. The constructor registers the match components, and Start then binds the
 * matchmaking, the emote signal and the emote cooldown into the scope.
 */
#pragma once

#include "match/hud/emotes/emote_selection_item.h"
#include "match/match_components.h"
#include "match/runtime/match_signals.h"
#include "net/match/contract/multiplayer_matchmaking.h"
#include "worldview/support/screen_fixture.h"

namespace grindle {

// Matchmaking for a match in which nobody else takes part.
class AloneMatchmaking : public IMultiplayerMatchmaking {
  public:
    // Rooms, results and the frame writer are all null here, so what a HUD test runs has to cope
    // with that.
    std::shared_ptr<const MultiplayerRoomsResult> GetRooms() override { return nullptr; }
    std::shared_ptr<const MultiplayerRoomResult> CreateRoom(const CreateRoomInfo&) override {
        return nullptr;
    }
    std::shared_ptr<const MultiplayerRoomResult> JoinRoom(const JoinRoomInfo&) override {
        return nullptr;
    }
    bool ForceRejoinRoom(const MatchJoinInfoTO&) override { return false; }
    void Disconnect() override {}
    void Stop() override {}
    IInputSyncWriter* FrameSync() override { return nullptr; }
    RoomPtr CurrentRoom() override { return nullptr; }
    std::string RegionString() const override { return {}; }
};

// A match with its HUD.
class HudTest : public ScreenTest {
  protected:
    HudTest() { RegisterMatchComponents(prototypes); }
    // Screens end here and not in the base, because matchmaking is destroyed before the base's
    // destructor runs.
    ~HudTest() override { EndScreens(); }

    void Start(int players = 2) {
        StartScreens(players, [&] {
            scope->BindInstance(matchmaking).As<IMultiplayerMatchmaking>();
            scope->BindSingle<SendEmoteSignal>();
            scope->BindSingle<EmoteCooldown>();
        });
    }

    AloneMatchmaking matchmaking;
};

}  // namespace grindle
