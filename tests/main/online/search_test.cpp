// A search for a match that leads nowhere leaves the player where he was, with a word about it.
#include <gtest/gtest.h>

#include "app/features/game_features.h"
#include "app/signals/scene_signals.h"
#include "config/gameplay/levels.h"
#include "foundation/time/server_time.h"
#include "gameui/transitions/give_up_button.h"
#include "main/online/seat.h"
#include "main/program/match_setup.h"
#include "main/support/online_game.h"
#include "match/ending/round_ending_screen.h"
#include "meta/arenas/player_arenas.h"
#include "meta/match/player_active_match.h"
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

    // What the player reads in front of the menu, once he has pressed Play.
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

    CapturedLog log;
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

// The service takes some seconds to be found, as where the first name server is dead.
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

// A phone has no key for it, and the second of two quick taps is not meant for this button. The
// relay keeps the connection and says nothing, so every way into a match ends with a wait.
TEST_F(OnlineSearch, AsAnyWayIntoAMatchIsGivenUpByATap) {
    ASSERT_TRUE(game.ReachMenu());
    const auto known = std::make_shared<MultiplayerRoom>();
    known->id = Seat(services).Open(*MakeSetup("scrapyard", 1), game.profile);
    const LevelTemplate* level = game.config.Game.Data().GetLevelById("scrapyard");
    services.matches.isDeaf = true;
    services.switches.Set("replay=silent");
    game.pointer = WindowEvent::kFirstFinger;
    const struct {
        const char* name;
        LoginMode mode;
        const LevelTemplate* level;
        RoomPtr room;
    } ways[] = {
        {"Play", LoginMode::Quick, level, nullptr},
        {"a mate's match", LoginMode::JoinRoom, nullptr, known},
        {"watching it", LoginMode::Spectate, nullptr, known},
        {"the next match", LoginMode::JoinRoom, level, known},
    };
    for (const auto& way : ways) {
        SCOPED_TRACE(way.name);
        game.Get<LoadLevelSignal>().Dispatch(way.mode, {.levelTemplate = way.level}, way.room);
        ASSERT_TRUE(game.RunUntil([&] { return game.Find<GiveUpButton>() != nullptr; }));
        game.Press(*game.Find<GiveUpButton>()->button);
        const auto isOffered = [&] {
            const auto* cover = game.Find<GiveUpButton>();
            return cover && !game.Find<MainMenu>() && cover->button->Object().Active();
        };
        ASSERT_TRUE(game.RunUntil(isOffered, 5));
        game.Press(*game.Find<GiveUpButton>()->button);
        const auto isHome = [&] {
            return game.Find<MainMenu>() && !game.Ui().Transitions().Transitioning();
        };
        EXPECT_TRUE(game.RunUntil(isHome, 3));
        EXPECT_FALSE(game.Dialog()) << "he knows why he is here";
    }
}

TEST_F(OnlineSearch, ThatEndsInAMatchWithoutFramesIsGivenUpAsWell) {
    ASSERT_TRUE(game.ReachMenu());
    game.Search();
    ASSERT_TRUE(game.RunUntil([&] { return game.Find<LevelScene>() != nullptr; }));
    services.matches.isDeaf = true;
    const auto isOffered = [&] {
        const auto* cover = game.Find<GiveUpButton>();
        return cover && cover->button->Object().Active();
    };
    ASSERT_TRUE(game.RunUntil(isOffered, 5));
    game.Press(*game.Find<GiveUpButton>()->button);
    EXPECT_TRUE(game.RunUntil([&] { return game.Find<MainMenu>() != nullptr; }, 5));
    EXPECT_FALSE(game.Profile().ActiveMatch.MatchJoinInfo()) << "he has not played";
}

// The search fails on the ending of the last match, which would go home by itself.
TEST_F(OnlineSearch, ForTheNextMatchLeavesTheReasonUntilItIsRead) {
    ASSERT_TRUE(game.ReachMenu());
    game.Search();
    ASSERT_TRUE(game.RunUntil([&] { return game.Find<LevelScene>() != nullptr; }));
    game.Run(5);
    game.Find<LevelScene>()->World().End();
    ASSERT_TRUE(game.RunUntil([&] { return game.Find<RoundEndingScreen>() != nullptr; }));
    services.switches.Set("quick=body:{}");
    game.Run(1);
    game.Search();
    ASSERT_TRUE(game.RunUntil([&] { return game.Dialog() != nullptr; }));
    game.Run(60 / game.speed);
    ASSERT_TRUE(game.Dialog());
    EXPECT_EQ(game.Dialog()->bodyTxt->Text(),
              "Problem connecting to server. Please try again later.");
    game.Press(*game.Dialog()->buttons[0]);
    EXPECT_TRUE(game.RunUntil([&] { return game.Find<MainMenu>() != nullptr; }));
}

// The lesson comes first, in which nobody else is looked for.
TEST_F(OnlineSearch, ComesAfterTheLessonAlsoForTheNextMatch) {
    ASSERT_TRUE(game.ReachMenu());
    game.Search();
    ASSERT_TRUE(game.RunUntil([&] { return game.Find<LevelScene>() != nullptr; }));
    game.Run(5);
    game.Find<LevelScene>()->World().End();
    ASSERT_TRUE(game.RunUntil([&] { return game.Find<RoundEndingScreen>() != nullptr; }));
    game.Profile().Record().playedLevels = nullptr;
    const ArenaTemplate& arena = *game.config.Game.Data().arenas.front();
    int minutes = 0;
    for (; game.Profile().Arenas.GetLevelNow(arena)->id != "clockworks"; ++minutes) {
        ASSERT_LT(minutes, 600);
        game.Get<ServerTime>().AddDebugMinutes(1);
    }
    game.Get<NextMatchSignal>().Dispatch();
    game.Get<ServerTime>().AddDebugMinutes(-minutes);
    EXPECT_TRUE(game.RunUntil([&] {
        auto* match = game.Find<LevelScene>();
        return match && match->World().Setup.Level.id == "learn-zones";
    }));
    game.Run(1);
    EXPECT_FALSE(game.Profile().ActiveMatch.MatchJoinInfo());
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

// A stranger who is first in a room, and so says what is played there. He is not honest, and need
// not even come.
class Stranger {
  public:
    Stranger(OnlineGame& game, TestServices& services) : services_(services) {
        const GameConfig& config = game.config.Game.Data();
        arena_ = config.arenas.front()->id;
        lobby_ = GetLobby(game.Get<IMatchPlayer>(), config,
                          config.multiplayerConfig->vexaSyncShardFormat,
                          {{"arena", arena_}, {"tournament", ""}});
        profile_ = game.Get<IMatchPlayer>().CreateWorldPlayerTO(nullptr);
    }

    // Opens a room in the lobby of all who look for that arena, or in one beside it.
    QuickMatchResponse OpenRoom(const std::string& levelSetup, const std::string& beside = "") {
        return Ask("mallory", levelSetup, beside);
    }
    WorldSetupTO Setup(const std::string& level) const {
        WorldSetupTO setup;
        setup.level_id = level;
        setup.arena_id = arena_;
        WorldSetup::SignVersions(setup);
        return setup;
    }
    // An answer as if matchmaking was on the stranger's side: the player's place in that room, with
    // another match written over it than the relay will tell.
    std::string AnswerThatLies() {
        OpenRoom(ToBase64(Setup("learn-flag")));
        QuickMatchResponse seat = Ask(profile_.varnel, "", "");
        seat.levelSetup = ToBase64(Setup("scrapyard"));
        return TesselJson::Serialize(&seat);
    }

  private:
    QuickMatchResponse Ask(const std::string& account, const std::string& levelSetup,
                           const std::string& beside) {
        QuickMatchRequest request;
        request.varnel = account;
        request.shard = lobby_ + beside;
        request.region = "local";
        request.maxPlayers = 6;
        request.levelSetup = levelSetup;
        request.profile = ToBase64(profile_);
        const auto answer = services_.matches.Answer("/quick", TesselJson::Serialize(&request));
        return *TesselJson::Deserialize<QuickMatchResponse>(*answer);
    }

    TestServices& services_;
    std::string arena_;
    std::string lobby_;
    WorldPlayerTO profile_;
};

TEST_F(OnlineSearch, NoStrangerClosesAnArena) {
    ASSERT_TRUE(game.ReachMenu());
    Stranger stranger(game, services);
    WorldSetupTO older = stranger.Setup("scrapyard");
    older.engineVersion = "0.1";
    const std::pair<const char*, std::string> setups[] = {
        {"a level of no arena", ToBase64(stranger.Setup("learn-flag"))},
        {"a level that nobody has", ToBase64(stranger.Setup("?"))},
        {"older rules", ToBase64(older)},
        {"nonsense", "AAAA"},
        {"nothing", ""},
    };
    for (const auto& [name, setup] : setups) {
        SCOPED_TRACE(name);
        stranger.OpenRoom(setup);
        game.Search();
        ASSERT_TRUE(game.RunUntil([&] { return game.Find<LevelScene>() != nullptr; }, 5))
            << Read() << "\n"
            << log.Take();
        EXPECT_EQ(game.Find<LevelScene>()->World().Setup.Level.id, "scrapyard");
        services.matches.EndMatches();
        game.Get<LoadMainMenuSignal>().Dispatch();
        ASSERT_TRUE(game.RunUntil([&] {
            return game.Find<MainMenu>() && !game.Ui().Transitions().Transitioning();
        })) << log.Take();
    }

    // The stranger has thought of those who are turned away, too.
    std::string beside;
    for (int i = 0; i < 10; ++i) {
        beside = "-" + stranger.OpenRoom(ToBase64(stranger.Setup("learn-flag")), beside).roomId;
    }
    game.speed = 15;
    game.Search();
    EXPECT_TRUE(game.RunUntil([&] { return game.Find<LevelScene>() != nullptr; })) << Read() << "\n"
                                                                                   << log.Take();
}

// Beside a friend "join" and "watch" lead into his room, whatever he has.
TEST_F(OnlineSearch, FriendsWithDifferentVersionsReadSo) {
    ASSERT_TRUE(game.ReachMenu());
    Stranger friendly(game, services);
    WorldSetupTO newer = friendly.Setup("scrapyard");
    newer.cmsVersion = "newer";
    const auto room = std::make_shared<MultiplayerRoom>();
    room->id = friendly.OpenRoom(ToBase64(newer)).roomId;
    for (const LoginMode way : {LoginMode::JoinRoom, LoginMode::Spectate}) {
        game.Get<LoadLevelSignal>().Dispatch(way, {}, room);
        EXPECT_EQ(Read(),
                  "You have different versions. Start the game again; if that does not help, your "
                  "friend has to, after his match.");
    }
}

TEST_F(OnlineSearch, TheRelayHasTheLastWordOnWhatIsPlayed) {
    game.speed = 15;
    ASSERT_TRUE(game.ReachMenu());
    services.switches.Set("quick", {.body = Stranger(game, services).AnswerThatLies()});
    EXPECT_EQ(Search(), "No match was found for you. Please try again in a moment.");
    services.switches = {};
    game.Search();
    ASSERT_TRUE(game.RunUntil([&] { return game.Find<LevelScene>() != nullptr; }));
    EXPECT_EQ(game.Find<LevelScene>()->World().Setup.Level.id, "scrapyard");
}

}  // namespace
}  // namespace grindle
