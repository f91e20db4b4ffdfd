// A player whose program ends in the middle of a match, again and again, while relays and services
// answer late, twice, wrongly or not at all: each match counts once, as its room says.
#include <gtest/gtest.h>

#include <deque>
#include <random>

#include "app/features/game_features.h"
#include "foundation/text/base64.h"
#include "main/support/online_game.h"
#include "meta/economy/player_monies.h"
#include "meta/match/player_active_match.h"
#include "protostore/json/tessel_json.h"
#include "support/captured_log.h"
#include "support/run_apart.h"
#include "support/temporary_folder.h"

namespace grindle {
namespace {

class Unlucky {
  public:
    explicit Unlucky(unsigned seed) : random_(seed) {}

    // Plays so many matches, and returns what has gone wrong.
    std::string Play(int matches) {
        for (int match = 0; match < matches && problems_.empty(); ++match) {
            Visit([&](OnlineGame& game) { LeaveMatch(game); });
            const int visits = static_cast<int>(random_() % 3);
            for (int visit = 0; visit < visits; ++visit) {
                services_.switches.Set("relay=" + Draw({"", "hang-up", "garbage", "slow:1"}));
                services_.switches.Set("room=" + Draw({"", "hang-up", "garbage", "status:500",
                                                       "body:<html>", "slow:1", "twice"}));
                Visit([&](OnlineGame& game) { Compare(game, false); });
            }
            services_.switches = {};
            Visit([&](OnlineGame& game) { Compare(game, true); });
        }
        return problems_;
    }

  private:
    template <class Action>
    void Visit(const Action& action) {
        OnlineGame game(services_, folder_.Path());
        game.speed = 5;
        game.scopes.App()->Get<GameFeatures>().Instance.Multiplayer_Override =
            MultiplayerMode::VexaSyncTcp;
        Expect(game.ReachMenu(), "The menu");
        action(game);
        game.Get<UserProfile>().Save();
    }

    // The player leaves the match; his team goes on without him and wins.
    void LeaveMatch(OnlineGame& game) {
        if (game.Profile().Monies.Trophies() == 0) game.Profile().Monies.SetTrophies(100);
        trophies_ = game.Profile().Monies.Trophies();
        isPaid_ = false;
        game.Search();
        const auto* match = &game.Profile().ActiveMatch;
        Expect(game.RunUntil([&] { return match->MatchJoinInfo() != nullptr; }), "A match");
        if (!match->MatchJoinInfo()) return;
        WorldResultTO result;
        result.scoresByTeam = {5, 3};
        WorldResultTeam team;
        team.team = 1;
        team.players.emplace_back(WorldPlayerTO())->varnel = game.Profile().Varnel();
        result.teams.emplace_back(std::move(team));
        services_.gameWeb.results[match->MatchJoinInfo()->roomId] = ToBase64(result.ToBytes());
        services_.matches.EndMatches();
    }

    void Compare(OnlineGame& game, bool isAllWell) {
        const int now = game.Profile().Monies.Trophies();
        const bool isKept = game.Profile().ActiveMatch.MatchJoinInfo() != nullptr;
        Expect(isKept    ? now == trophies_
               : isPaid_ ? now == trophies_
                         : now > trophies_,
               "A match that counts once");
        isPaid_ |= !isKept;
        trophies_ = now;
        if (!isAllWell) return;
        Expect(!isKept, "Its end");
        game.Get<UserProfile>().Save();
        const auto has = [&] {
            const auto saved = services_.gameWeb.profiles.find(game.Profile().Varnel());
            return saved != services_.gameWeb.profiles.end() &&
                   saved->second.find(std::to_string(now)) != std::string::npos;
        };
        Expect(game.RunUntil(has, 10), "What the service knows of it");
    }

    void Expect(bool isThere, const char* what) {
        if (!isThere) problems_ += std::string(what) + " is missing\n";
    }
    std::string Draw(const std::vector<std::string>& options) {
        return options[random_() % options.size()];
    }

    const CapturedLog log_;
    std::mt19937 random_;
    TestServices services_;
    const TemporaryFolder folder_;
    int trophies_ = 0;
    bool isPaid_ = true;
    std::string problems_;
};

TEST(LeftMatches, CountOnceWhateverIsAnswered) {
    std::deque<RunApart> players;
    const bool all = std::getenv("GRINDLE_ALL_TROUBLES") != nullptr;
    for (unsigned seed = 1; seed <= (all ? 16 : 4); ++seed) {
        players.emplace_back([=] { return Unlucky(seed).Play(all ? 4 : 1); });
    }
    for (const RunApart& player : players) EXPECT_EQ(player.Result(), "");
}

}  // namespace
}  // namespace grindle
