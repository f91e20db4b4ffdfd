#pragma once

#include "app/features/game_features.h"
#include "main/flow/scene_names.h"
#include "main/program/match_setup.h"
#include "main/support/played_game.h"
#include "match/level_loader.h"
#include "match/level_scene.h"
#include "match/runtime/world_sceno_runner.h"

namespace grindle {

// Matches that the user plays alone against bots.
struct Game : PlayedGame {
    Game() : PlayedGame({.name = "Tester", .account = "tester"}) { frame = 1 / 30.0; }

    // A developer's match has a second world to compare, so a test must not change the first. In
    // others the world of death replays does not run along for as long as nobody dies.
    LevelScene* Enter(const std::string& level, bool devMode = true) {
        scopes.App()->Get<GameFeatures>().Instance.Game_DeathReplayThreaded =
            devMode && replaysInThread;
        engine.scenes.Load(kBlankScene);
        engine.RunFrame(0);
        const auto setup = MakeSetup(level, 5);
        setup->devMode = devMode;
        Matchmaking().CreateRoom({.setup = setup, .offlineMode = true});
        Matchmaking().FrameSync()->InitSync([](auto&&...) {});
        return Show(setup);
    }
    // Starts a match with the first hero.
    LevelScene* Start(const std::string& level, bool devMode = true) {
        LevelScene* match = Enter(level, devMode);
        match->Player().Want(*match->Player().Characters()[0]);
        return match;
    }
    LevelScene* Show(const SetupPtr& setup) {
        auto& levels = scopes.App()->Get<LevelLoader>();
        levels.Load(levels.Prepare(setup));
        engine.RunFrame(0);
        return Find<LevelScene>();
    }
    void Strike(Key key) {
        Hold(key, true);
        Run(0.1);
        Hold(key, false);
    }

    // Whether the world of death replays keeps up by itself. How far it is when somebody dies, and
    // so when his replay begins, is then up to the machine.
    bool replaysInThread = true;
};

}  // namespace grindle
