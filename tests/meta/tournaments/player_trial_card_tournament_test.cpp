#include "meta/tournaments/player_trial_card_tournament.h"

#include <gtest/gtest.h>

#include <charconv>
#include <deque>
#include <numeric>

#include "engine/math/chance.h"
#include "meta/economy/player_monies.h"
#include "meta/tournaments/tournament_session.h"

namespace grindle {
namespace {

// A service that keeps the last total, and answers the place that it is told. It may fail, or take
// its time.
struct FakeLeaderboard : HttpClient {
    int total = -1;
    int place = 0;  // 0: as if nobody had sent a score
    int deliveries = 0;
    bool fails = false;
    bool losesScores = false;
    int refusesScores = 0;  // with this status
    bool isSlow = false;
    std::deque<std::pair<std::shared_ptr<HttpExchange>, HttpRequest>> waiting;

    std::shared_ptr<const HttpExchange> Send(HttpRequest request) override {
        const auto exchange = std::make_shared<HttpExchange>();
        waiting.emplace_back(exchange, std::move(request));
        if (!isSlow) AnswerAll();
        return exchange;
    }
    void AnswerAll() {
        while (!waiting.empty()) {
            const auto [exchange, request] = std::move(waiting.front());
            waiting.pop_front();
            exchange->Finish(Answer(request));
        }
    }
    HttpReply Answer(const HttpRequest& request) {
        if (fails) return {.error = "Nobody answers."};
        std::string text = "{}";
        const size_t score = request.url.find("score=");
        if (score != request.url.npos) {
            if (losesScores) return {.error = "Nobody answers."};
            if (refusesScores) return {.status = refusesScores};
            ++deliveries;
            std::from_chars(&request.url[score + 6], request.url.data() + request.url.size(),
                            total);
        } else {
            text = place > 0 ? R"({"id":"me","position":)" + std::to_string(place) + "}" : "null";
        }
        return {.status = 200, .body = {text.begin(), text.end()}};
    }
};

struct TrialCardTest : testing::Test {
    TrialCardTest() {
        session.http.other = &leaderboard;
        auto& trial = session.Add<TrialCardTournamentTemplate>("trial");
        trial.numCards = 5;
        trial.removeScoresCount = 2;
        for (const int price : {10, 25}) {
            Money& money = trial.removeScoresCostEscalations.emplace_back().Make();
            money.currency_id = 1;
            money.amount = price;
        }
        auto& first = trial.leaderboardRewards.emplace_back().Make();
        first.minPos = 1;
        Money& prize = first.rewards.Make().monies.emplace_back().Make();
        prize.currency_id = 5;
        prize.amount = 7;
        session.Start();
        session.Pass(std::chrono::hours(1));
        Trial();  // the menu has shown it
    }
    PlayerTrialCardTournament* Trial() { return session.Find<PlayerTrialCardTournament>("trial"); }
    void Play(int score) { session.Play("trial", score, 0); }
    // Asks for the place as a screen does that is open for a while.
    std::optional<int> WatchRank() {
        for (int i = 0; i < 3; ++i) {
            Trial()->LeaderboardRank();
            session.RunFor(6);
        }
        return Trial()->LeaderboardRank();
    }
    // The cards that are marked, by their scores.
    std::vector<int> Worst() {
        std::vector<int> worst;
        for (int i = 0; i < Trial()->TotalCards(); ++i) {
            if (Trial()->GetCardRankAtIndex(i) == PlayerTrialCardTournament::CardRank::WorstOnes) {
                worst.push_back(Trial()->GetScoreAtIndex(i));
            }
        }
        return worst;
    }

    FakeLeaderboard leaderboard;
    TournamentSession session;
};

TEST_F(TrialCardTest, MarksTheWorstAndClearsThemForARisingPrice) {
    Play(10);
    EXPECT_EQ(Worst(), std::vector<int>());
    Play(3);
    Play(7);
    Play(5);
    EXPECT_EQ(Worst(), (std::vector<int>{3, 5}));
    EXPECT_TRUE(TryPurchase(session.Profile(), Trial()->PayToRemoveBadScores()));
    EXPECT_EQ(Trial()->TotalScore(), 17);
    EXPECT_EQ(Trial()->CardsSpent(), 2);
    for (int i = 0; i < 3; ++i) Play(1);
    EXPECT_FALSE(Trial()->CanPlay());
    EXPECT_TRUE(TryPurchase(session.Profile(), Trial()->PayToRemoveBadScores()));
    EXPECT_EQ(session.Profile().Monies.Get(1u), 100 - 10 - 25);
    session.RunFor(1);
    EXPECT_EQ(leaderboard.total, 18);
}

TEST_F(TrialCardTest, DeliversTheLastTotalUntilItArrives) {
    leaderboard.isSlow = true;
    Play(4);
    session.RunFor(1);
    Play(5);  // while the first is on its way
    session.RunFor(1);
    EXPECT_EQ(leaderboard.waiting.size(), 1u);
    leaderboard.AnswerAll();
    leaderboard.isSlow = false;
    session.RunFor(1);
    EXPECT_EQ(leaderboard.total, 9);

    leaderboard.fails = true;
    Play(6);
    session.RunFor(20);
    session.User().Save();
    session.Start();
    leaderboard.fails = false;
    session.RunFor(1);
    EXPECT_EQ(leaderboard.total, 15);
}

TEST_F(TrialCardTest, PaysByAPlaceThatWasReadAfterTheEnd) {
    Play(4);
    leaderboard.place = 1;
    EXPECT_EQ(WatchRank(), 1);
    session.Pass(std::chrono::hours(1));
    leaderboard.place = 2;  // in the last second
    EXPECT_FALSE(TryPurchase(session.Profile(), Trial()->PayToRemoveBadScores()));
    leaderboard.fails = true;
    WatchRank();
    EXPECT_EQ(Trial()->ClaimRewards().Place, 0);
    leaderboard.fails = false;
    WatchRank();
    const auto claimed = Trial()->ClaimRewards();
    EXPECT_EQ(claimed.Place, 2);
    EXPECT_FALSE(claimed.Rewards);
    EXPECT_FALSE(Trial());
}

TEST_F(TrialCardTest, PaysByAPlaceThatCountsHisLastTotal) {
    Play(4);
    session.RunFor(1);
    leaderboard.losesScores = true;
    Play(6);
    session.Pass(std::chrono::hours(1));
    leaderboard.place = 2;
    WatchRank();
    leaderboard.losesScores = false;
    while (leaderboard.total != 10) session.RunFor(1);
    leaderboard.place = 1;
    EXPECT_EQ(Trial()->ClaimRewards().Place, 0);
    WatchRank();
    EXPECT_EQ(Trial()->ClaimRewards().Place, 1);
}

TEST_F(TrialCardTest, PaysAlsoWhenItTakesNoMoreScores) {
    Play(4);
    session.RunFor(1);
    session.User().Save();
    session.Pass(std::chrono::hours(1));
    leaderboard.place = 1;
    leaderboard.refusesScores = 429;
    session.Start();
    WatchRank();
    EXPECT_EQ(Trial()->ClaimRewards().Place, 0) << "only too many at once";
    leaderboard.refusesScores = 409;
    session.Start();
    WatchRank();
    EXPECT_EQ(Trial()->ClaimRewards().Place, 1);
}

// Matches, purchases, failures and restarts in any order.
TEST_F(TrialCardTest, EndsWithTheSumOfTheCardsWhateverHappens) {
    for (const uint32_t seed : {1u, 2u, 3u, 4u}) {
        Chance chance(seed);
        session.Profile().Monies.Set(1u, 1000);
        for (int i = 0; i < 200; ++i) {
            leaderboard.fails = chance.Range(0, 3) == 0;
            leaderboard.isSlow = chance.Range(0, 3) == 0;
            switch (chance.Range(0, 5)) {
                case 0: {
                    const int gold = session.Profile().Monies.Get(1u);
                    const int cards = Trial()->CardsSpent();
                    const auto bought =
                        TryPurchase(session.Profile(), Trial()->PayToRemoveBadScores());
                    EXPECT_EQ(session.Profile().Monies.Get(1u) < gold, bought != nullptr);
                    EXPECT_EQ(Trial()->CardsSpent(), cards - (bought ? 2 : 0));
                    break;
                }
                case 1:
                    session.User().Save();
                    session.Start();
                    break;
                case 2:
                    leaderboard.AnswerAll();
                    session.RunFor(1);
                    break;
                default:
                    if (Trial()->CanPlay()) Play(chance.Range(0, 30));
            }
        }
        leaderboard.fails = leaderboard.isSlow = false;
        leaderboard.AnswerAll();
        session.RunFor(130);
        const auto& scores = Trial()->Read().scores;
        const int sum = std::accumulate(scores.begin(), scores.end(), 0, [](int all, int score) {
            return all + std::max(0, score);
        });
        EXPECT_EQ(leaderboard.total, sum) << seed;
    }
}

}  // namespace
}  // namespace grindle
