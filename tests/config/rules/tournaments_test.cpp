/*
 * Checks the rules for when a tournament is shown and what its extra lives and score removals
 * cost, with the boundary values on both sides of each change.
 */
#include "config/rules/tournaments.h"

#include <gtest/gtest.h>

#include "config/meta/rewards.h"
#include "support/record.h"

namespace grindle {
namespace {

TEST(Tournaments, AreShownBeforeTheyStartAndNotAfterTheyEnd) {
    const auto tournament = With<TournamentTemplate>([](auto& made) {
        made.startDateTimeMsecs = 1000;
        made.teaserDurationMsecs = 100;
        made.durationMsecs = 50;
    });
    using enum TournamentTimeState;
    // The teaser begins at 1000 - 100 = 900 and play ends at 1000 + 50 = 1050. Each start belongs
    // to the new state, so 1049 is still ACTIVE and 1050 is ENDED.
    for (const auto& [msecs, state] : {std::pair{899, HIDDEN},
                                       {900, TEASE},
                                       {999, TEASE},
                                       {1000, ACTIVE},
                                       {1049, ACTIVE},
                                       {1050, ENDED}}) {
        EXPECT_EQ(GetState(tournament, DateTime(std::chrono::milliseconds(msecs))), state) << msecs;
    }
}

TEST(Tournaments, AskMoreEachTime) {
    KnockoutTournamentTemplate knockout;
    knockout.newLifeStartsAt.Make().amount = 10;
    knockout.eachLifeAfterwardsIsMore = 5;
    EXPECT_EQ(GetCostToBuyLife(knockout, 0), 10);
    // The count is of lives already bought: 10 + 2 * 5 = 20.
    EXPECT_EQ(GetCostToBuyLife(knockout, 2), 20);

    TrialCardTournamentTemplate trial;
    EXPECT_EQ(GetCostRemoveBadScores(trial, 0), nullptr);
    for (const int amount : {100, 250}) {
        trial.removeScoresCostEscalations.push_back(
            With<Money>([&](auto& money) { money.amount = amount; }));
    }
    EXPECT_EQ(GetCostRemoveBadScores(trial, 0)->amount, 100);
    // Past the end of the list the last price stays in force, so the eighth removal still costs
    // 250.
    EXPECT_EQ(GetCostRemoveBadScores(trial, 7)->amount, 250);
}

}  // namespace
}  // namespace grindle
