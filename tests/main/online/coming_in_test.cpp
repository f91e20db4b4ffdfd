// Who comes in, or comes back, has a place or the menu within 25 s, and pays for no match in which
// he has never had one.
#include <gtest/gtest.h>

#include <deque>
#include <filesystem>

#include "app/features/game_features.h"
#include "config/gameplay/levels.h"
#include "main/headless/scripted_player.h"
#include "main/support/online_game.h"
#include "main/online/seat.h"
#include "main/program/match_setup.h"
#include "meta/economy/player_monies.h"
#include "meta/match/player_active_match.h"
#include "net/match/matchmaking/match_player.h"
#include "simulation/core/world.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "support/captured_log.h"
#include "support/temporary_folder.h"

namespace grindle {
namespace {

constexpr double kSpeed = 10;  // how fast the match runs

// Holds what outlasts a single game: the services and the friends in their match. The seats are
// made from the services and so are declared after them, which destroys them first. A test calls
// Fill before Join, because Fill sets the room that Join asks for.
struct ComingIn : testing::Test {
    // Others in a match, who do nothing but keep their places.
    void Fill(int people, const WorldPlayerTO& like) {
        // Seats of an earlier pass are given up first, so a test can fill a new match in a loop.
        // The first friend opens the room and the others enter it, on teams 1, 2, 1, 2 and so on.
        // The names count on: after friend1 and friend2 the next Fill(2) makes friend3 and
        // friend4.
        friends.clear();
        for (int i = 0; i < people; ++i) {
            WorldPlayerTO player = like;
            player.varnel = "friend" + std::to_string(++people_);
            Seat& seat = friends.emplace_back(services);
            if (i == 0) room = seat.Open(*MakeSetup("scrapyard", 1), player);
            if (i > 0) seat.Enter(room, player);
            seat.Play(i % 2 + 1, player);
        }
    }
    // Returns true so that it can stand before ReachMenu in one condition. The override lives in
    // the game's own app scope, so a second game needs the call again.
    static bool UsesTcp(OnlineGame& game) {
        game.scopes.App()->Get<GameFeatures>().Instance.Multiplayer_Override =
            MultiplayerMode::VexaSyncTcp;
        return true;
    }
    void Join(OnlineGame& game) const {
        const auto there = std::make_shared<MultiplayerRoom>();
        there->id = room;
        game.Get<LoadLevelSignal>().Dispatch(
            LoginMode::JoinRoom,
            {.levelTemplate = game.config.Game.Data().GetLevelById("scrapyard")}, there);
    }
    static GameWorld* WorldOf(OnlineGame& game) {
        auto* match = game.Find<LevelScene>();
        return match ? &match->World() : nullptr;
    }
    // Being in the match is not enough: a player without a team, who still waits for a place, does
    // not count.
    static bool Plays(OnlineGame& game) {
        const GameWorld* world = WorldOf(game);
        return world && world->Players->IsUserIn() && world->Players->UserTeam() > 0;
    }
    // How long the player had to wait, in the match, until he had a place or was in the menu.
    static double Wait(OnlineGame& game) {
        // Time is read from the world's clock, from the first moment at which it has caught up; -1
        // means that this has not happened yet. Live at 40 s and seated at 47 s gives 7. The menu
        // ends the wait only after that moment, as the game may still be in the menu when the wait
        // begins.
        double since = -1;
        double now = 0;
        const auto isOver = [&] {
            const GameWorld* world = WorldOf(game);
            if (world && world->IO->CaughtUpToLive()) {
                now = world->Time().DoubleValue();
                if (since < 0) since = now;
            }
            return Plays(game) || (since >= 0 && game.Find<MainMenu>());
        };
        EXPECT_TRUE(game.RunUntil(isOver, 60));
        return now - since;
    }

    const CapturedLog log;
    TestServices services{0, kSpeed};
    std::deque<Seat> friends;
    std::string room;

  private:
    int people_ = 0;
};

TEST_F(ComingIn, WhoFindsAPlaceThatIsKeptWaitsForIt) {
    services.switches.Set("relay=notices:0.1");
    OnlineGame game(services);
    ASSERT_TRUE(game.ReachMenu());
    Fill(6, game.profile);
    game.Run(0.5);
    // Six friends fill the match, and the last drops out just before the player joins. His place
    // is still kept then, so the wait must be longer than 5 s, which shows that it was not free at
    // once.
    friends.back().Vanish();
    game.Run(0.1);
    Join(game);
    const double waited = Wait(game);
    EXPECT_TRUE(Plays(game));
    EXPECT_GT(waited, 5);
    EXPECT_LT(waited, 25);
}

TEST_F(ComingIn, WhoFindsNonePaysNothing) {
    OnlineGame game(services);
    ASSERT_TRUE(game.ReachMenu());
    game.Profile().Monies.SetTrophies(100);
    Fill(6, game.profile);
    game.Run(0.5);
    Join(game);
    constexpr double kCoverComesDown = 0.3;  // while the match goes on so much faster
    // The wait is counted on the match's clock, which runs ten times as fast. The 0.3 s of the
    // cover take 3 s there, 2.7 s more than usual, so the limit is 25 + 0.3 * 9 = 27.7.
    EXPECT_LT(Wait(game), 25 + kCoverComesDown * (kSpeed - 1));
    ASSERT_TRUE(game.RunUntil([&] { return game.Find<MainMenu>() && game.Dialog(); }));
    EXPECT_EQ(game.Dialog()->bodyTxt->Text(),
              "All places in this match are taken. Press Play to find another one.");
    // No record of the match may remain, since a game that starts with one goes back into that
    // match by itself.
    EXPECT_FALSE(game.Profile().ActiveMatch.MatchJoinInfo());
    EXPECT_EQ(game.Profile().Monies.Trophies(), 100);
}

// The record of this player is refused by all worlds, his own, too.
TEST_F(ComingIn, WhomNobodyListensToComesToTheMenu) {
    OnlineGame game(services);
    ASSERT_TRUE(game.ReachMenu());
    Fill(1, game.profile);
    game.Profile().SetName(std::string(1000, 'x'));
    Join(game);
    EXPECT_LT(Wait(game), 35);
    EXPECT_FALSE(Plays(game));
    EXPECT_TRUE(game.RunUntil([&] { return game.Find<MainMenu>() && game.Dialog(); }));
    EXPECT_FALSE(game.Profile().ActiveMatch.MatchJoinInfo());
}

// The player's program was killed. The relay gives him another number, and notices later that the
// old one is gone: or never.
TEST_F(ComingIn, WhoComesBackHasHisHeroOrAnotherOne) {
    for (const double notices : {1.0, 8.0, 1000.0}) {
        SCOPED_TRACE(notices);
        services.switches.Set("relay=notices:" + std::to_string(notices));
        // The running game writes to one folder, and the next game starts from a copy of it. The
        // copy is made before the first game is destroyed, so nothing that it might still write
        // while closing gets in, just as if it had been killed.
        const TemporaryFolder disk;
        int number = 0;
        {
            const TemporaryFolder playing;
            OnlineGame game(services, playing.Path());
            ASSERT_TRUE(UsesTcp(game) && game.ReachMenu());
            Fill(2, game.profile);
            Join(game);
            Wait(game);
            ASSERT_TRUE(Plays(game));
            number = WorldOf(game)->Players->UserNumber();
            // The copy has to wait until the match is noted in the profile and the profile is
            // saved; otherwise the second game would not know where to return.
            ASSERT_TRUE(game.RunUntil([&] {
                return game.Profile().ActiveMatch.MatchJoinInfo() &&
                       !game.Get<UserProfile>().Dirty();
            }));
            std::filesystem::copy(playing.Path(), disk.Path(),
                                  std::filesystem::copy_options::recursive |
                                      std::filesystem::copy_options::overwrite_existing);
        }
        // Nobody calls Join here: the game has to find its way back from the files alone. The
        // friends belong to the fixture and have kept the match going.
        OnlineGame game(services, disk.Path());
        UsesTcp(game);
        EXPECT_LT(Wait(game), 25);
        ASSERT_TRUE(Plays(game));
        const WorldPlayers& players = *WorldOf(game)->Players;
        EXPECT_NE(players.UserNumber(), number);
        // FirstUid tells whose hero he has. When the relay notices the loss after 1 or 8 s, he
        // takes over the one of his old number; at 1000 s he gets one that begins with the new
        // number.
        EXPECT_EQ(players.User()->FirstUid, notices < 20 ? number : players.UserNumber());
        EXPECT_EQ(game.Profile().ActiveMatch.MatchJoinInfo()->userNumber, players.UserNumber());
    }
}

// The player's program runs on while his line is cut, and shows the hero that he had.
TEST_F(ComingIn, WhoseLineIsCutPlaysOnWithAnotherNumber) {
    for (const double notices : {8.0, 1000.0}) {
        SCOPED_TRACE(notices);
        services.switches.Set("relay=notices:" + std::to_string(notices));
        OnlineGame game(services);
        ASSERT_TRUE(UsesTcp(game) && game.ReachMenu());
        Fill(2, game.profile);
        Join(game);
        Wait(game);
        ASSERT_TRUE(Plays(game));
        // These references are used until the end of the pass, across the cut, so the same world
        // must go on. A new scene would leave them dangling.
        GameWorld& world = *WorldOf(game);
        const WorldPlayers& players = *world.Players;
        ScriptedPlayer hero(world, game.profile);
        const auto hasHero = [&] {
            hero.Step();
            return players.User()->HasActiveEntity() && Plays(game);
        };
        ASSERT_TRUE(game.RunUntil(hasHero));
        const int number = players.UserNumber();
        services.switches.Set("relay=hang-up");
        ASSERT_TRUE(game.RunUntil([&] { return !game.Matchmaking().FrameSync()->Connected(); }));
        // The relay stops hanging up as soon as the line is seen to be down, so that a new line
        // can last and bring another number.
        services.switches.Set("relay=notices:" + std::to_string(notices));
        ASSERT_TRUE(game.RunUntil([&] { return players.UserNumber() != number; }));
        EXPECT_LT(Wait(game), 25);
        EXPECT_EQ(players.User()->FirstUid, notices < 20 ? number : players.UserNumber());
        EXPECT_TRUE(game.RunUntil(hasHero));
    }
}

}  // namespace
}  // namespace grindle
