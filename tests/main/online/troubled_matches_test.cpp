// An evening of ladder and arena matches in which relay, game service and login fail in turn, for
// seconds and for hours, while the player plays on and starts the program anew: in the end he has
// what the results of his matches say. More evenings take some minutes:
//
//     GRINDLE_ALL_TROUBLES=1 build/release/tests/main_tests --gtest_filter='TroubledMatches.*'
#include <gtest/gtest.h>

#include <deque>
#include <random>

#include "config/meta/tournaments.h"
#include "foundation/text/base64.h"
#include "foundation/time/server_time.h"
#include "gameui/transitions/give_up_button.h"
#include "main/support/online_game.h"
#include "match/hud/latency/world_latency_indicator.h"
#include "meta/economy/player_monies.h"
#include "meta/match/player_active_match.h"
#include "meta/match/player_open_matches.h"
#include "meta/tournaments/player_knock_out_tournament.h"
#include "meta/tournaments/player_tournaments.h"
#include "simulation/core/world.h"
#include "support/captured_log.h"
#include "support/run_apart.h"
#include "support/temporary_folder.h"

namespace grindle {
namespace {

constexpr double kSpeed = 10;

// Counts how often trophies came and went, over several visits.
struct Purse {
    int trophies = -1;
    int rises = 0, falls = 0;

    void Look(int now) {
        if (trophies >= 0) (now > trophies ? rises : falls) += now != trophies;
        trophies = now;
    }
};

class WatchedGame : public OnlineGame {
  public:
    WatchedGame(TestServices& services, const std::filesystem::path& folder, Purse& purse)
        : OnlineGame(services, folder), purse_(purse) {
        speed = kSpeed;
    }
    double Frame() override {
        const double passed = OnlineGame::Frame();
        auto* user = scopes.Session() ? scopes.Session()->Find<UserProfile>() : nullptr;
        if (user && user->IsLoaded()) purse_.Look(user->Profile.Monies.Trophies());
        return passed;
    }

  private:
    Purse& purse_;
};

class TroubledEvening {
  public:
    explicit TroubledEvening(unsigned seed) : random_(seed) {}

    // Plays it, and returns what has gone wrong.
    std::string Play() {
        Visit([&](WatchedGame& game) {
            game.Profile().Monies.SetTrophies(500);
            purse_ = {.trophies = 500};
            const auto entry = Ladder(game).EnrollInTournament();
            game.Profile().Monies.Add(&entry.Price);
            Expect(TryPurchase(game.Profile(), entry) != nullptr, "The ladder");
        });
        for (int visit = 0; visit < 2; ++visit) {
            services_.switches.Set(
                "room=" + Draw({"", "hang-up", "garbage", "status:500", "body:<html>", "slow:1"}));
            Visit([&](WatchedGame& game) {
                while (random_() % 3 != 0) {
                    if (!Miss(game)) return;
                    if (random_() % 2 == 0) Practise(game);
                    if (random_() % 3 == 0) game.Get<ServerTime>().AddDebugMinutes(60);
                }
            });
            if (random_() % 2 == 0) FailToLogIn();
        }
        services_.switches = {};
        Visit([&](WatchedGame& game) {
            const PlayerProfile& profile = game.Profile();
            const auto isSettled = [&] {
                if (game.Dialog()) game.Ui().Dialogs().CloseAllDialogs();  // he has read it
                return !profile.ActiveMatch.MatchJoinInfo() &&
                       profile.OpenMatches.Read().openMatches.empty();
            };
            Expect(game.RunUntil(isSettled), "The end of all matches");
            const PlayerKnockOutTournament& ladder = Ladder(game);
            Compare("steps", ladder.GetStepInTournament(), wins_);
            Compare("lives", ladder.GetNumberOfLivesInTournament(), std::max(0, 3 - defeats_));
            Compare("matches that brought trophies", purse_.rises, rises_);
            Compare("matches that cost trophies", purse_.falls, falls_);
        });
        return problems_;
    }

  private:
    template <class Action>
    void Visit(const Action& action) {
        WatchedGame game(services_, folder_.Path(), purse_);
        Expect(game.ReachMenu(), "The menu");
        action(game);
        game.Get<UserProfile>().Save();
    }
    // The player sees that he cannot get in, and tries again later.
    void FailToLogIn() {
        services_.switches.Set("userservice=" + Draw({"hang-up", "silent", "status:2"}));
        WatchedGame game(services_, folder_.Path(), purse_);
        Expect(!game.RunUntil([&] { return game.Find<MainMenu>() != nullptr; }, 3), "The trouble");
        services_.switches.Set("userservice=");
    }

    static PlayerKnockOutTournament& Ladder(WatchedGame& game) {
        PlayerTournaments& tournaments = game.Profile().Tournaments;
        tournaments.GetVisibleTournaments();
        const TournamentTemplate* first = game.config.Game.Data().tournaments.front().Get();
        return dynamic_cast<PlayerKnockOutTournament&>(*tournaments.FindTournamentHandler(first));
    }

    // The player misses the end of a match, which the others see. Returns whether he is in the
    // menu, or his program has died.
    bool Miss(WatchedGame& game) {
        const GameConfig& data = game.config.Game.Data();
        const bool isLadder = random_() % 2 == 0;
        GameTypePackage wanted{.levelTemplate = data.GetLevelById("scrapyard")};
        if (isLadder) wanted.tournament = data.tournaments.front().Get();
        if (!isLadder) wanted.arena = data.arenas.front().Get();
        game.Get<LoadLevelSignal>().Dispatch(LoginMode::Quick, wanted, nullptr);
        const PlayerActiveMatch& match = game.Profile().ActiveMatch;
        const auto isFighting = [&] {  // his hero has been chosen
            const RoomPtr room = game.Matchmaking().CurrentRoom();
            return room && match.IsIn(room->id) && !match.IsKept() &&
                   game.Find<WorldLatencyIndicator>() &&
                   game.Find<LevelScene>()->World().Frame() > 350;
        };
        Expect(game.RunUntil(isFighting), "A match");
        if (!match.MatchJoinInfo()) return false;
        End(match.MatchJoinInfo()->roomId, game.Profile().Varnel(), isLadder);
        if (random_() % 3 == 0) return false;
        services_.matches.isDeaf = true;
        const auto isOffered = [&] {
            const auto* cover = game.Find<GiveUpButton>();
            return cover && cover->button->Object().Active();
        };
        Expect(game.RunUntil(isOffered), "A way out");
        if (isOffered()) game.Press(*game.Find<GiveUpButton>()->button);
        Expect(game.RunUntil([&] { return game.Find<MainMenu>() != nullptr; }), "The way home");
        services_.matches.isDeaf = false;
        return true;
    }
    void End(const std::string& room, const std::string& account, bool isLadder) {
        const bool isWon = random_() % 2 == 0;
        if (isLadder) ++(isWon ? wins_ : defeats_);
        ++(isWon ? rises_ : falls_);
        WorldResultTO result;
        result.scoresByTeam = {isWon ? 5 : 1, 3};
        WorldResultTeam& team = result.teams.emplace_back().Make();
        team.team = 1;
        team.players.emplace_back(WorldPlayerTO())->varnel = account;
        services_.gameWeb.results[room] = ToBase64(result.ToBytes());
        services_.matches.EndMatches();
    }
    void Practise(WatchedGame& game) {
        const LevelTemplate* yard = game.config.Game.Data().GetLevelById("practice-yard");
        game.Get<LoadLevelSignal>().Dispatch(LoginMode::Offline, {.levelTemplate = yard}, nullptr);
        Expect(game.RunUntil([&] { return game.Find<LevelScene>() != nullptr; }), "Practice");
        game.Run(1);
        game.Get<LoadMainMenuSignal>().Dispatch();
        Expect(game.RunUntil([&] { return game.Find<MainMenu>() != nullptr; }), "The way back");
    }

    void Expect(bool isThere, const char* what) {
        if (!isThere) problems_ += std::string(what) + " is missing\n";
    }
    void Compare(const char* what, int number, int expected) {
        if (number == expected) return;
        problems_ +=
            std::to_string(number) + " " + what + " instead of " + std::to_string(expected) + "\n";
    }
    std::string Draw(const std::vector<std::string>& options) {
        return options[random_() % options.size()];
    }

    const CapturedLog log_;
    std::mt19937 random_;
    TestServices services_{0, kSpeed};
    const TemporaryFolder folder_;
    int wins_ = 0, defeats_ = 0;  // on the ladder
    int rises_ = 0, falls_ = 0;   // of trophies
    Purse purse_;
    std::string problems_;
};

TEST(TroubledMatches, BringWhatTheirResultsSay) {
    std::deque<RunApart> players;
    const unsigned evenings = std::getenv("GRINDLE_ALL_TROUBLES") ? 32 : 4;
    for (unsigned seed = 1; seed <= evenings; ++seed) {
        players.emplace_back([=] { return TroubledEvening(seed).Play(); });
    }
    for (const RunApart& player : players) EXPECT_EQ(player.Result(), "");
}

}  // namespace
}  // namespace grindle
