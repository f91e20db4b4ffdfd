// A search for a match that leads nowhere leaves the player where he was, with a word about it.
#include <gtest/gtest.h>

#include "app/features/game_features.h"
#include "config/gameplay/levels.h"
#include "main/online/online_game.h"
#include "net/match/matchmaking/match_player.h"
#include "net/match/services/encoded_records.h"
#include "net/match/services/services.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/io/world_io.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

struct OnlineSearch : testing::Test {
    OnlineSearch() { game.speed = 5; }

    // What he reads in front of the menu, once he has pressed Play.
    std::string Search() {
        game.Search();
        return Read();
    }
    std::string Read() {
        const bool isTold = game.RunUntil([&] {
            return game.Find<MainMenu>() && game.Dialog() &&
                   !game.Ui().Transitions().Transitioning();
        });
        if (!isTold) return "";
        const std::string text = game.Dialog()->bodyTxt->Text();
        game.Run(0.3);
        game.Press(*game.Dialog()->buttons[0]);
        game.RunUntil([&] { return !game.Dialog(); });
        return text;
    }

    const CapturedLog log;
    TestServices services;
    OnlineGame game{services};
};

TEST_F(OnlineSearch, OfABrokenServiceCostsNoSession) {
    services.switches.Set("where-am-i=body:<html>please log in</html>");
    ASSERT_TRUE(game.ReachMenu());
    const std::weak_ptr<Container> session = game.scopes.Session();
    EXPECT_EQ(Search(), "Could not join, please check your connection.");
    services.switches = {};
    services.switches.Set("quick=body:{}");
    for (int press = 0; press < 11; ++press) {
        EXPECT_EQ(Search(), "Problem connecting to server. Please try again later.");
    }
    EXPECT_FALSE(session.expired());
    services.switches = {};
    game.Search();
    EXPECT_TRUE(game.RunUntil([&] { return game.Find<LevelScene>() != nullptr; }));
}

// As where the first name server is dead.
TEST_F(OnlineSearch, WhoseServiceTakesSomeSecondsToBeFoundLeadsIntoAMatch) {
    services.switches.Set("where-am-i=slow:6");
    ASSERT_TRUE(game.ReachMenu());
    game.Search();
    EXPECT_TRUE(game.RunUntil([&] { return game.Find<LevelScene>() != nullptr; })) << Read();
}

TEST_F(OnlineSearch, NobodyHasToWaitForASilentRelay) {
    ASSERT_TRUE(game.ReachMenu());
    services.matches.isDeaf = true;
    game.Search();
    ASSERT_TRUE(game.RunUntil([&] { return !game.Find<MainMenu>(); }));
    game.Run(1);
    game.Hold(Key::Escape, true);
    game.Frame();
    ASSERT_TRUE(game.RunUntil([&] { return game.Find<MainMenu>() != nullptr; }, 20));
    game.Run(1);
    EXPECT_FALSE(game.Dialog()) << "he knows why he is here";
}

TEST_F(OnlineSearch, WhoGoesAwayWhileItLoadsFindsHisMatchWhenHeIsBack) {
    ASSERT_TRUE(game.ReachMenu());
    game.Search();
    ASSERT_TRUE(game.RunUntil([&] { return !game.Find<MainMenu>(); }));
    game.engine.input.incoming.push_back({.kind = WindowEvent::Kind::Paused});
    ASSERT_TRUE(game.RunUntil([&] { return game.Find<LevelScene>() != nullptr; }));
    game.Run(1);
    game.engine.input.incoming.push_back({.kind = WindowEvent::Kind::Resumed});
    const GameWorld& world = game.Find<LevelScene>()->World();
    EXPECT_TRUE(game.RunUntil(
        [&] { return world.IO->CaughtUpToLive() && !game.Ui().Transitions().Transitioning(); }));
    EXPECT_FALSE(game.Dialog());
}

TEST_F(OnlineSearch, ARelayThatHangsUpIsNoMatchThatHasEnded) {
    ASSERT_TRUE(game.ReachMenu());
    game.scopes.App()->Get<GameFeatures>().Instance.Multiplayer_Override =
        MultiplayerMode::VexaSyncTcp;
    services.switches.Set("relay=hang-up");
    EXPECT_EQ(Search(), "Could not join, please check your connection.");
}

// Whoever is first in a room says what is played there, and not everybody is honest.
struct ForgedRoom {
    explicit ForgedRoom(OnlineGame& game, TestServices& services) {
        const GameConfig& config = game.config.Game.Data();
        const std::string& arena = config.arenas.front()->id;
        const WorldPlayerTO profile = game.Get<IMatchPlayer>().CreateWorldPlayerTO(nullptr);
        WorldSetupTO setup;
        setup.level_id = "learn-flag";
        setup.arena_id = arena;
        QuickMatchRequest request;
        request.varnel = "mallory";
        request.shard = GetLobby(game.Get<IMatchPlayer>(), config,
                                 config.multiplayerConfig->vexaSyncShardFormat,
                                 {{"arena", arena}, {"tournament", ""}});
        request.region = "local";
        request.maxPlayers = 6;
        request.levelSetup = ToBase64(setup);
        request.profile = ToBase64(profile);
        services.matches.Answer("/quick", TesselJson::Serialize(&request));
        request.varnel = profile.varnel;
        const auto answer = services.matches.Answer("/quick", TesselJson::Serialize(&request));
        const auto seat = TesselJson::Deserialize<QuickMatchResponse>(*answer);
        setup.level_id = "scrapyard";
        seat->levelSetup = ToBase64(setup);
        answerThatLies = TesselJson::Serialize(seat.Get());
    }
    std::string answerThatLies;
};

TEST_F(OnlineSearch, LeadsIntoNoOtherMatchThanWasLookedFor) {
    game.speed = 15;
    ASSERT_TRUE(game.ReachMenu());
    for (const bool relayLies : {false, true}) {
        SCOPED_TRACE(relayLies ? "only the relay says so" : "matchmaking says so");
        services.matches.EndMatches();
        const ForgedRoom room(game, services);
        if (relayLies) services.switches.Set("quick", {.body = room.answerThatLies});
        game.Search();
        EXPECT_FALSE(game.RunUntil([&] { return game.Find<LevelScene>() != nullptr; }, 2));
        game.Hold(Key::Escape, true);
        EXPECT_TRUE(game.RunUntil(
            [&] { return game.Find<MainMenu>() && !game.Ui().Transitions().Transitioning(); }));
        EXPECT_FALSE(game.Dialog()) << "he knows why he is here";

        game.Search();
        game.Run(1);
        services.switches.Set("quick=body:{}");
        EXPECT_EQ(Read(), "Problem connecting to server. Please try again later.");
        services.switches = {};
        if (relayLies) services.switches.Set("quick", {.body = room.answerThatLies});

        game.Search();
        game.Run(1);
        services.switches = {};
        services.matches.EndMatches();
        ASSERT_TRUE(game.RunUntil([&] { return game.Find<LevelScene>() != nullptr; }));
        EXPECT_EQ(game.Find<LevelScene>()->World().Setup.Level.id, "scrapyard");
        game.Get<LoadMainMenuSignal>().Dispatch();
        ASSERT_TRUE(game.RunUntil(
            [&] { return game.Find<MainMenu>() && !game.Ui().Transitions().Transitioning(); }));
    }
}

}  // namespace
}  // namespace grindle
