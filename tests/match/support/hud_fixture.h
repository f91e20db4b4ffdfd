#pragma once

#include "gameui/gameui_installer.h"
#include "gameui/root/root_ui.h"
#include "match/hud/emotes/emote_selection_item.h"
#include "match/runtime/match_signals.h"
#include "match/support/match_scene_test.h"
#include "net/match/contract/multiplayer_matchmaking.h"

namespace grindle {

// Nobody else takes part.
class AloneMatchmaking : public IMultiplayerMatchmaking {
  public:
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

// A match with the game's own screens, as the first player sees it.
class HudTest : public MatchSceneTest {
  protected:
    ~HudTest() override {
        if (scope) scope->Get<GameRootUI>().RemoveLayerElements(false);
        EndScene();
    }

    void Start(int players = 2) {
        StartScene(players, [&] {
            InstallGameUi(*scope);
            scope->BindInstance(matchmaking).As<IMultiplayerMatchmaking>();
            scope->BindSingle<TemporaryScoreSignal>();
            scope->BindSingle<TemporaryScoreResetSignal>();
            scope->BindSingle<FlagPointScoredSignal>();
            scope->BindSingle<SendEmoteSignal>();
            scope->BindSingle<EmoteCooldown>();
        });
        Run(0.2);
    }

    // A part of the HUD out of the game's prototypes, as one of its components.
    template <class T>
    T& Show(const char* prototype) {
        SceneObject& made = engine.Instantiate(*prototypes.Find(prototype),
                                               &scope->Get<GameRootUI>().HudLayer(), scope.get());
        T* part = made.FindFirst<T>(SceneObject::Search::All);
        EXPECT_TRUE(part) << prototype;
        return *part;
    }
    // Pictures alone; the match stands still.
    void Run(double seconds) {
        constexpr double kFrame = 0.05;
        for (double passed = 0; passed < seconds - 0.001; passed += kFrame) {
            engine.RunFrame(kFrame);
        }
    }

    AloneMatchmaking matchmaking;
};

}  // namespace grindle
