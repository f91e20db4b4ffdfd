#pragma once

#include <gtest/gtest.h>

#include "app/app_installer.h"
#include "app/config/config.h"
#include "engine/frame/engine.h"
#include "engine/prototypes/prototypes.h"
#include "foundation/platform/packed_resources.h"
#include "gameui/gameui_installer.h"
#include "gameui/root/root_ui.h"
#include "match/match_components.h"
#include "match/runtime/match_signals.h"
#include "match/runtime/world_sceno_hooks.h"
#include "match/support/listed_assets.h"
#include "match/views/skin/character_skin_generator.h"
#include "match/views/world_view.h"
#include "net/match/contract/multiplayer_matchmaking.h"
#include "simulation/io/world_io.h"
#include "simulation/support/test_match.h"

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
class HudTest : public testing::Test {
  protected:
    ~HudTest() override {
        if (scope) scope->Get<GameRootUI>().RemoveLayerElements(false);
        if (top) top->DestroyNow();
        engine.life.Free();
        scope = nullptr;
    }

    void Start(int players = 2) {
        RegisterMatchComponents(prototypes);
        match = std::make_unique<TestMatch>(content, players);
        match->config.Root().Register(ListAssets(assets), true);
        match->Start();
        top = &engine.Create("level");
        scope = std::make_shared<Container>(nullptr, top);
        scope->Install([&] {
            scope->BindInstance(engine);
            InstallApp(*scope, resources, data, prototypes);
            InstallGameUi(*scope);
            scope->BindInstance(World());
            scope->BindInstance(matchmaking).As<IMultiplayerMatchmaking>();
            scope->BindSingle<WorldScenoHooks>();
            scope->BindSingle<CharacterSkinGenerator>();
            scope->BindSingle<TemporaryScoreSignal>();
            scope->BindSingle<TemporaryScoreResetSignal>();
            scope->BindInstance(top->Add<WorldView>());
        });
        scope->Inject(*top);
        World().IO->OnFramesCaughtUpToLive();
        Run(0.2);
    }
    GameWorld& World() { return (*match)[0].world; }
    Entity& Hero(int playerId) { return (*match)[0].HeroOf(playerId); }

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

    TestContent content;
    std::vector<std::string> assets;  // every prototype that the records name
    AloneMatchmaking matchmaking;
    PackedResources resources;
    Config data{resources};
    Prototypes prototypes{resources};
    Engine engine;
    std::unique_ptr<TestMatch> match;
    std::shared_ptr<Container> scope;
    SceneObject* top = nullptr;
};

}  // namespace grindle
