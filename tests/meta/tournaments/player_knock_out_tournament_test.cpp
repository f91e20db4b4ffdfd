#include "meta/tournaments/player_knock_out_tournament.h"

#include <gtest/gtest.h>

#include "config/gameplay/levels.h"
#include "config/meta/requirements.h"
#include "config/root/settings.h"
#include "engine/math/chance.h"
#include "meta/economy/player_monies.h"
#include "meta/match/match_rewarder.h"
#include "meta/match/player_active_match.h"
#include "meta/tournaments/tournament_session.h"
#include "protostore/json/tessel_json.h"

namespace grindle {
namespace {

Money Price(uint32_t currency, int amount) {
    Money money;
    money.currency_id = currency;
    money.amount = amount;
    return money;
}

// Entry costs 50 gold, a life 10 and then 5 more each time. Each step of the first ladder pays as
// much tin as its number; the second ladder pays nothing.
struct KnockOutTest : testing::Test {
    KnockOutTest() {
        auto& ladder = session.Add<KnockoutTournamentTemplate>("cup");
        ladder.enrollCost = Price(1, 50);
        ladder.startingLives = 2;
        ladder.newLifeStartsAt = Price(1, 10);
        ladder.eachLifeAfterwardsIsMore = 5;
        for (const int steps : {3, 5}) {
            auto& sequence = ladder.sequence.emplace_back().Make();
            sequence.endsAtPosition = steps;
            for (int step = 1; steps == 3 && step <= 3; ++step) {
                auto& pays = sequence.steps.emplace_back().Make();
                pays.position = step;
                pays.rewards.Make().monies.emplace_back(Price(5, step));
            }
        }
    }
    KnockoutTournamentTemplate& Template() {
        return static_cast<KnockoutTournamentTemplate&>(*session.content.tournaments[0]);
    }
    void Open() {
        session.Start();
        session.Pass(std::chrono::hours(1));
        ASSERT_TRUE(Cup());
    }
    PlayerKnockOutTournament* Cup() { return session.Find<PlayerKnockOutTournament>("cup"); }
    bool Buy(const Purchase& purchase) {
        return TryPurchase(session.Profile(), purchase) != nullptr;
    }
    int Gold() { return session.Profile().Monies.Get(1u); }
    int Tin() { return session.Profile().Monies.Get(5u); }
    void Win() { session.Play("cup", 3, 1); }
    void Lose() { session.Play("cup", 1, 1); }  // a draw is no win

    TournamentSession session;
};

TEST_F(KnockOutTest, ClimbsByWinsAndPaysEachStepOnce) {
    Template().getRewardsWhenReachThem = true;
    session.Start();
    EXPECT_FALSE(Buy(Cup()->EnrollInTournament()));  // not open yet
    session.Pass(std::chrono::hours(1));
    EXPECT_FALSE(Cup()->CanPlay());
    EXPECT_TRUE(Buy(Cup()->EnrollInTournament()));
    EXPECT_FALSE(Buy(Cup()->EnrollInTournament()));
    EXPECT_EQ(Gold(), 50);

    Win();
    Lose();
    Win();
    EXPECT_EQ(Cup()->GetStepInTournament(), 2);
    EXPECT_EQ(Cup()->GetNumberOfLivesInTournament(), 1);
    session.User().Save();
    session.Start();
    EXPECT_TRUE(Cup()->ClaimNextClaimableReward());
    EXPECT_EQ(Tin(), 1);
    EXPECT_TRUE(Cup()->ClaimNextClaimableReward());
    EXPECT_FALSE(Cup()->ClaimNextClaimableReward());
    EXPECT_EQ(Tin(), 3);

    Lose();
    EXPECT_FALSE(Cup()->CanPlay());
    EXPECT_TRUE(Buy(Cup()->BuyLife()));
    EXPECT_TRUE(Buy(Cup()->BuyLife()));
    EXPECT_EQ(Gold(), 50 - 10 - 15);
    EXPECT_TRUE(Cup()->CanPlay());
}

TEST_F(KnockOutTest, PaysWhatItOwesWhenTheNextLadderBegins) {
    Open();
    ASSERT_TRUE(Buy(Cup()->EnrollInTournament()));
    Win();
    Win();
    EXPECT_EQ(Cup()->GetNextClaimablePosition(), 0);  // the run goes on
    EXPECT_TRUE(Buy(Cup()->PrestigeTournament()));
    EXPECT_EQ(Tin(), 3);
    EXPECT_EQ(Gold(), 0);
    EXPECT_EQ(Cup()->GetNumberOfStepsInTournament(), 5);
    EXPECT_EQ(Cup()->GetStepInTournament(), 0);
    EXPECT_FALSE(Cup()->CanPrestigeTournament());
}

// A player at the top has nothing left to win there, until newer data bring another ladder.
TEST_F(KnockOutTest, OffersNoMatchAndNoLifeAtTheTop) {
    Template().sequence.pop_back();
    Template().getRewardsWhenReachThem = true;
    Open();
    ASSERT_TRUE(Buy(Cup()->EnrollInTournament()));
    for (int i = 0; i < 3; ++i) {
        EXPECT_TRUE(Cup()->CanPlay());
        Win();
    }
    EXPECT_FALSE(Cup()->CanPlay());
    EXPECT_FALSE(Buy(Cup()->BuyLife()));
    EXPECT_FALSE(Buy(Cup()->PrestigeTournament()));
    EXPECT_TRUE(Cup()->ClaimNextClaimableReward());

    session.User().Save();
    Template().sequence.emplace_back().Make().endsAtPosition = 1;
    session.Start();
    session.Profile().Monies.Set(1u, 50);
    EXPECT_TRUE(Buy(Cup()->PrestigeTournament()));
    EXPECT_TRUE(Cup()->CanPlay());
    EXPECT_EQ(Tin(), 1 + 2 + 3);
}

TEST_F(KnockOutTest, StaysAfterItsEndUntilAllIsClaimed) {
    Open();
    ASSERT_TRUE(Buy(Cup()->EnrollInTournament()));
    Win();
    session.Pass(std::chrono::hours(1));
    ASSERT_TRUE(Cup());
    EXPECT_FALSE(Buy(Cup()->BuyLife()));
    EXPECT_FALSE(Cup()->CanPlay());
    EXPECT_TRUE(Cup()->ClaimNextClaimableReward());
    EXPECT_FALSE(Cup());
    EXPECT_TRUE(session.Profile().Record().tournaments->tournaments.empty());
}

TEST_F(KnockOutTest, AMatchThatBeganBeforeTheEndCountsAfterIt) {
    Open();
    ASSERT_TRUE(Buy(Cup()->EnrollInTournament()));
    const MatchReport match = session.Begin("cup");
    session.Pass(std::chrono::hours(1));
    ASSERT_TRUE(Cup());

    // He plays another one, and the result of this one comes later.
    Cup()->ForgetMatch();
    auto& open = session.Profile().Record().activeMatch.Make().openMatches;
    open.emplace_back().Make().setup = match.Setup;
    ASSERT_TRUE(Cup());
    Cup()->TournamentMatchStarted();
    session.End(match, 3, 1);
    open.clear();
    EXPECT_TRUE(Cup()->ClaimNextClaimableReward());
    EXPECT_FALSE(Cup());
}

TEST_F(KnockOutTest, AWrongClockTakesNoLadderAway) {
    Open();
    ASSERT_TRUE(Buy(Cup()->EnrollInTournament()));
    Win();
    session.Pass(-std::chrono::hours(24 * 365 * 10));
    Cup();
    session.User().Save();
    session.Start();
    session.Pass(std::chrono::hours(24 * 365 * 10));
    ASSERT_TRUE(Cup());
    EXPECT_EQ(Cup()->GetStepInTournament(), 1);
}

TEST_F(KnockOutTest, AMatchWithoutARankingCountsAsNotPlayed) {
    session.content.levels.emplace_back(LevelTemplate())->id = "plain";
    Open();
    ASSERT_TRUE(Buy(Cup()->EnrollInTournament()));
    MatchReport report = session.Begin("cup");
    report.Setup.level_id = "plain";
    report.Team = 1;
    report.CaughtUpToLive = true;
    MatchRewarder(session.Profile(), report).Pay();
    session.Tournaments().ForfeitLeftMatches();
    EXPECT_EQ(Cup()->GetNumberOfLivesInTournament(), 2);
}

TEST_F(KnockOutTest, CountsEachMatchOnceAndWhatIsLeftAsLost) {
    Open();
    ASSERT_TRUE(Buy(Cup()->EnrollInTournament()));
    ASSERT_TRUE(Buy(Cup()->BuyLife()));

    // The player comes back into the match after a crash.
    MatchJoinInfoTO wayBack;
    wayBack.roomId = "room";
    PlayerActiveMatchTO& active = session.Profile().Record().activeMatch.Make();
    const MatchReport match = session.Begin("cup", &wayBack);
    active.matchJoinInfo = wayBack;
    session.User().Save();
    session.Start();
    session.Begin("cup", &wayBack);
    session.End(match, 2, 0);
    session.End(match, 2, 0);
    EXPECT_EQ(Cup()->GetStepInTournament(), 1);
    EXPECT_EQ(Cup()->GetNumberOfLivesInTournament(), 3);

    session.Begin("cup");
    session.Begin("cup");  // the one before was left
    EXPECT_EQ(Cup()->GetNumberOfLivesInTournament(), 2);
    session.Tournaments().ForfeitLeftMatches();
    session.Tournaments().ForfeitLeftMatches();
    EXPECT_EQ(Cup()->GetNumberOfLivesInTournament(), 1);
}

// Winning there would be for nothing.
TEST_F(KnockOutTest, NobodyIsLedBackIntoAMatchThatHasCountedAsLost) {
    session.content.multiplayerConfig = TesselJson::Deserialize<MultiplayerConfig>(
        R"({"forceRejoinMatch": true, "forceRejoinTimeFrameMsecs": 600000})");
    Open();
    ASSERT_TRUE(Buy(Cup()->EnrollInTournament()));
    for (const char* room : {"first", "second"}) {
        MatchJoinInfoTO wayBack;
        wayBack.roomId = room;
        session.Begin("cup", &wayBack);
        session.Profile().Record().activeMatch.Make().matchJoinInfo = wayBack;
        session.Tournaments().ForfeitLeftMatches();
        EXPECT_FALSE(session.Profile().ActiveMatch.ShouldTryRejoin());
    }
    EXPECT_TRUE(session.Profile().ActiveMatch.IsSettled("first"));
    EXPECT_TRUE(session.Profile().ActiveMatch.IsSettled("second"));
}

// The match may go on, as nobody answered on the way back to it.
TEST_F(KnockOutTest, AKeptMatchStaysOpenWhateverIsPlayedNext) {
    Open();
    ASSERT_TRUE(Buy(Cup()->EnrollInTournament()));
    MatchJoinInfoTO wayBack;
    wayBack.roomId = "room";
    wayBack.setup.Make().tournament_id = "cup";
    session.Begin("cup", &wayBack);
    session.Profile().Record().activeMatch.Make().matchJoinInfo = wayBack;
    session.Profile().ActiveMatch.KeepMatch("");
    session.Tournaments().ForfeitLeftMatches();
    session.Begin("");
    EXPECT_TRUE(session.Profile().ActiveMatch.IsKept());
    wayBack.roomId = "another";
    session.Begin("cup", &wayBack);
    EXPECT_EQ(Cup()->GetNumberOfLivesInTournament(), 2);
    session.Tournaments().ForfeitLeftMatches();
    EXPECT_EQ(Cup()->GetNumberOfLivesInTournament(), 1) << "he has left that one by himself";
    EXPECT_FALSE(session.Profile().ActiveMatch.IsSettled("room"));
}

TEST_F(KnockOutTest, IsForThoseWhoMeetItsRequirements) {
    const auto heroes = [](int count) {
        return TesselJson::Deserialize<RequirementTemplate>(
            R"({"requirements": [{"_type": "RequireHeroCount", "numOwnedHeroes": )" +
            std::to_string(count) + "}]}");
    };
    Template().showRequirement = heroes(3);
    session.Start();
    session.Pass(std::chrono::hours(1));
    EXPECT_FALSE(Cup()) << "nobody sees it";
    Template().showRequirement = nullptr;
    Template().requirement = heroes(3);
    session.Start();
    ASSERT_TRUE(Cup());
    EXPECT_FALSE(Buy(Cup()->EnrollInTournament()));
    EXPECT_NE(Cup()->MissingRequirement(), "");
    Template().requirement = nullptr;
    session.Start();
    ASSERT_TRUE(Buy(Cup()->EnrollInTournament()));
    session.User().Save();
    Template().requirement = heroes(3);
    Template().showRequirement = heroes(3);
    session.Start();
    ASSERT_TRUE(Cup()) << "who has entered keeps it";
    EXPECT_TRUE(Cup()->CanPlay());
}

TEST_F(KnockOutTest, ForgetsWhatTheConfigurationHasNoMore) {
    Open();
    ASSERT_TRUE(Buy(Cup()->EnrollInTournament()));
    session.User().Save();
    session.content.tournaments.clear();
    session.Start();
    EXPECT_TRUE(session.Tournaments().ActiveTournaments().empty());
    EXPECT_TRUE(session.Profile().Record().tournaments->tournaments.empty());
}

// The menu looks in every frame which tournaments there are.
TEST_F(KnockOutTest, ATournamentOfAnUnknownKindIsReportedOnce) {
    session.Add<TournamentTemplate>("race");
    Open();
    session.log.Take();
    session.Start();
    for (int frame = 0; frame < 3; ++frame) EXPECT_TRUE(Cup());
    const std::string log = session.log.Take();
    const size_t first = log.find("type not found for race");
    ASSERT_NE(first, std::string::npos) << log;
    EXPECT_EQ(log.find("type not found for race", first + 1), std::string::npos);
}

// Matches, crashes, purchases and claims in any order: each step pays once, and each price has its
// effect.
TEST_F(KnockOutTest, PaysEachStepOnceWhateverHappens) {
    Template().getRewardsWhenReachThem = true;
    auto& ladders = Template().sequence;
    ladders.resize(1);
    for (int i = 0; i < 3; ++i) ladders.push_back(ladders[0]);
    Open();
    for (const uint32_t seed : {1u, 2u, 3u, 4u, 5u}) {
        session.Profile().Record().tournaments = nullptr;
        session.User().Save();
        session.Start();
        session.Profile().Monies.Set(1u, 400);
        session.Profile().Monies.Set(5u, 0);
        Chance chance(seed);
        int owed = 0;
        const auto buy = [&](const Purchase& purchase, int price) {
            const int gold = Gold();
            const bool bought = Buy(purchase);
            EXPECT_EQ(Gold(), gold - (bought ? price : 0));
            return bought;
        };
        for (int i = 0; i < 300; ++i) {
            const PlayerKnockoutTournamentTO before = Cup()->Read();
            switch (chance.Range(0, 8)) {
                case 0:
                    EXPECT_EQ(buy(Cup()->EnrollInTournament(), 50), !before.enrolled);
                    break;
                case 1: {
                    const bool bought = buy(Cup()->BuyLife(), 10 + 5 * before.numberOfLivesBought);
                    EXPECT_EQ(Cup()->Read().numberOfLives, before.numberOfLives + bought);
                    break;
                }
                case 2: {
                    if (chance.Range(0, 10) > 0) break;  // or he is soon at the last one
                    const bool bought = buy(Cup()->PrestigeTournament(), 50);
                    EXPECT_EQ(Cup()->Read().prestigeIndex > before.prestigeIndex, bought);
                    break;
                }
                case 3:
                    Cup()->ClaimNextClaimableReward();
                    break;
                case 4:  // the program ends in the middle of a match
                    session.Begin("cup");
                    session.User().Save();
                    session.Start();
                    session.Tournaments().ForfeitLeftMatches();
                    EXPECT_EQ(Cup()->Read().numberOfLives, std::max(0, before.numberOfLives - 1));
                    break;
                case 5:
                    session.User().Save();
                    session.Start();
                    break;
                case 6:
                    if (Cup()->CanPlay()) Lose();
                    break;
                default:
                    if (!Cup()->CanPlay()) break;
                    Win();
                    if (const int step = Cup()->GetStepInTournament(); step <= 3) owed += step;
            }
        }
        while (Cup()->ClaimNextClaimableReward()) {
        }
        EXPECT_GT(owed, 0) << seed;
        EXPECT_EQ(Tin(), owed) << seed;
    }
}

}  // namespace
}  // namespace grindle
