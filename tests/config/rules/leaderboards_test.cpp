/*
 * Tries the leaderboard rules on small tables: which regions may submit, which reward row belongs
 * to a position, and which guild stages a member has earned.
 */
#include "config/rules/leaderboards.h"

#include <gtest/gtest.h>

#include "support/record.h"

namespace grindle {
namespace {

TEST(Leaderboards, AdmitRegions) {
    struct Case {
        List<std::string> entries;
        const char* region;
        bool admitted;
    };
    // An empty list admits everybody. Names alone shut out the rest, even a player without a
    // region, but one entry with "!" opens the list to all that it does not exclude, so "as"
    // passes beside "eu" and "!us".
    for (const Case& c : {Case{{}, "", true}, Case{{"eu"}, "", false}, Case{{"eu"}, "eu", true},
                          Case{{"eu"}, "us", false}, Case{{"!eu"}, "eu", false},
                          Case{{"!eu"}, "us", true}, Case{{"eu", "!us"}, "eu", true},
                          Case{{"eu", "!us"}, "us", false}, Case{{"eu", "!us"}, "as", true}}) {
        LeaderboardGroup leaderboard;
        leaderboard.submissionRegions = c.entries;
        EXPECT_EQ(AdmitsRegion(leaderboard, c.region), c.admitted)
            << c.region << " " << testing::PrintToString(c.entries);
    }
}

TEST(Leaderboards, RewardExactPositions) {
    List<Box<LeaderboardRewardTemplate>> rewards;
    for (const int maxPos : {1, 2, 3, 10}) {
        rewards.push_back(With<LeaderboardRewardTemplate>([&](auto& row) {
            // The rows run from 1 to 1, 2 to 2, 2 to 3 and 4 to 10.
            row.minPos = maxPos == 3 ? 2 : maxPos == 10 ? 4 : maxPos;
            row.maxPos = maxPos;
        }));
    }
    EXPECT_EQ(FindRewardForPos(rewards, 4)->maxPos, 10);
    // Position 5 lies within 4 to 10 and finds nothing, since a row answers to its first position.
    EXPECT_EQ(FindRewardForPos(rewards, 5), nullptr);
    EXPECT_EQ(FindRewardForPos(rewards, 2)->maxPos, 3);  // the later of two
}

TEST(Leaderboards, CountGuildStagesFromWhenAMemberJoined) {
    GuildSeasonTemplate season;
    for (const int points : {10, 20, 30}) {
        season.rewardStages.push_back(
            With<GuildSeasonRewardStage>([&](auto& stage) { stage.requiredPoints = points; }));
    }
    using Stages = std::vector<int>;
    EXPECT_EQ(GetReachedStages(season, 9, 0), Stages());
    EXPECT_EQ(GetReachedStages(season, 59, 0), (Stages{0, 1}));
    // The stages cost 10, 20 and 30 points, so they end at 10, 30 and 60. Who joined at 10 missed
    // the first and gets the other two.
    EXPECT_EQ(GetReachedStages(season, 60, 10), (Stages{1, 2}));
}

}  // namespace
}  // namespace grindle
