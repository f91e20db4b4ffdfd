/*
 * Stands in for the app around a match: it answers from a small config of its own, keeps what it
 * is told and lets the test turn time. The constructor builds two levels with one ruleset and an
 * arena, and ties them to a root. After that Frame makes things go: it moves the clock and the
 * game's time and then runs the tasklets once, so waiting code proceeds only as the test calls it.
 */
#pragma once

#include <chrono>
#include <string>
#include <vector>

#include "config/gameplay/level_rules.h"
#include "config/gameplay/levels.h"
#include "config/meta/arenas.h"
#include "config/root/game_config.h"
#include "foundation/http/recorded_http_client.h"
#include "net/match/contract/match_app.h"
#include "protostore/json/game_web_service.h"
#include "simulation/core/world_setup.h"
#include "support/captured_log.h"
#include "support/test_clock.h"

namespace grindle {

// An app whose engine frames the test turns.
struct TestMatchApp : IMatchApp {
    ITaskletRunner& TaskletRunner() override { return tasklets; }
    const Clock& GetClock() const override { return clock; }
    // The same clock as GetClock, so app time and network time cannot drift apart in a test.
    const Clock& NetworkClock() const override { return clock; }
    double TimeScale() const override { return timeScale; }
    const GameConfig& GameData() const override { return config; }
    GameWebService& WebService() override { return web; }
    const MatchServices& Services() const override { return services; }
    void ShowProgress(const std::string& text) override { progress = text; }
    void OnNetworkIncident(const NetworkIncident& incident) override {
        incidents.push_back(incident);
    }
    void SendAnalyticEvent(const std::string& name,
                           const std::vector<std::pair<std::string, std::string>>&) override {
        // Only the name is kept; the parameters are dropped.
        analyticEvents.push_back(name);
    }

    static constexpr const char* kArena = "arena1";
    static constexpr const char* kLevel = "arena";  // is played there
    static constexpr const char* kLesson = "lesson";

    TestMatchApp() {
        LevelRuleTemplate rules;
        rules.id = "rules";
        config.levelRules.emplace_back(AnyBox(new LevelRuleTemplate(std::move(rules))));
        // Both levels share the ruleset, but the arena below lists only kLevel, so kLesson belongs
        // to no arena.
        for (const char* id : {kLevel, kLesson}) {
            LevelTemplate level;
            level.id = id;
            level.SetRoot(root);
            level.ruleset_id = "rules";
            config.levels.emplace_back(std::move(level));
        }
        ArenaTemplate arena;
        arena.id = kArena;
        arena.levels_id = {kLevel};
        arena.SetRoot(root);
        config.arenas.emplace_back(std::move(arena));
        root.Register(database, true);
        config.SetRoot(root);
    }
    // A setup as the network brings it.
    static WorldSetupTO Setup() {
        WorldSetupTO setup;
        setup.level_id = kLevel;
        setup.engineVersion = WorldSetup::VERSION;
        return setup;
    }

    void Frame(int ms = 17) {
        clock.passed += std::chrono::milliseconds(ms);
        // Only the game's time is scaled: 100 ms at a timeScale of 0.5 move the clock by 0.1
        // seconds and gameSeconds by 0.05.
        gameSeconds += ms / 1000.0 * timeScale;
        // Both times are handed over before Step, so that the tasklets run with those of this
        // frame.
        tasklets.BeginFrame(gameSeconds, std::chrono::duration<double>(clock.passed).count());
        tasklets.Step();
    }

    void Frames(int count, int ms = 17) {
        for (; count > 0; --count) Frame(ms);
    }

    CapturedLog log;
    Tasklets tasklets;
    TestClock clock;
    double timeScale = 1;
    TesselRoot root;
    // Has to be declared before config, which refers into it. What a test changes in config
    // therefore changes the database that was given to root.
    std::shared_ptr<GameConfig> database = std::make_shared<GameConfig>();
    GameConfig& config = *database;
    RecordedHttpClient http;
    GameWebService web{http};
    MatchServices services{"https://rooms", "https://matches", "https://game"};
    double gameSeconds = 0;
    std::string progress;
    std::vector<NetworkIncident> incidents;
    std::vector<std::string> analyticEvents;
};

}  // namespace grindle
