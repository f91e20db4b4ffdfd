/*
 * Checks the numbers behind matchmaking: how many points a result moves, how far from a rating
 * opponents are sought, and which network mode an account is given. A configuration without values
 * moves no rating and names no mode.
 */
#include "config/rules/matchmaking.h"

#include <gtest/gtest.h>

#include "support/record.h"

namespace grindle {
namespace {

TEST(Matchmaking, MovesRatingsByHowUnlikelyTheResultWas) {
    MatchMakingConfig config;
    EXPECT_EQ(GetRatingTransfer(config, 1000, 1000, 1), 0);  // not configured
    config.eloSkillRange = 400;
    config.eloKfactor = 32;
    // Equal ratings make a win half expected, so 32 * (1 - 0.5) = 16 move.
    EXPECT_EQ(GetRatingTransfer(config, 1000, 1000, 1), 16);
    EXPECT_EQ(GetRatingTransfer(config, 1000, 1000, 0.5f), 0);
    EXPECT_EQ(GetRatingTransfer(config, 200000, 200000, 0), -16);  // large ratings are numbers, too
    // The gap of 8999 counts as 400 at most, which makes the expected result 1 / (1 + 10) = 1 /
    // 11.
    EXPECT_NEAR(GetRatingTransfer(config, 1000, 9999, 1), 32 * (1 - 1 / 11.0), 1e-4);
    config.eloMaxTransfer = 10;
    EXPECT_EQ(GetRatingTransfer(config, 1000, 1000, 0), -10);
}

TEST(Matchmaking, LooksForOpponentsAsTheDivisionSays) {
    MatchMakingConfig config;
    config.findMatchEloLowerMinus = -100;
    config.findMatchEloUpperAdd = 200;
    const auto division = With<TrophyDivision>([](auto& made) { made.eloUpperAddOverride = 50; });
    const RatingWindow common = GetRatingWindow(config, nullptr, 1000);
    EXPECT_EQ(std::pair(common.lowest, common.highest), std::pair(900, 1200));
    // The division replaces the upper distance alone; the lower one still comes from the common
    // configuration.
    const RatingWindow own = GetRatingWindow(config, &division, 1000);
    EXPECT_EQ(std::pair(own.lowest, own.highest), std::pair(900, 1050));
}

TEST(Matchmaking, SharesAccountsOutForGood) {
    using enum MultiplayerMode;
    MultiplayerConfig config;
    EXPECT_EQ(GetAbTestingMode(config, "a", 1), Unknown);
    config.multiplayerAbTestingModes = {VexaSyncUdp, PhotonUdp, VexaSyncTcp};
    // The account's number, divided by the three modes, leaves the index: 97 leaves 1, and 3105
    // leaves 0. Without an account the last argument is used, and 5 leaves 2.
    EXPECT_EQ(GetAbTestingMode(config, "a", 1), PhotonUdp);     // 97
    EXPECT_EQ(GetAbTestingMode(config, "ab", 1), VexaSyncUdp);  // 97 * 31 + 98 = 3105
    EXPECT_EQ(GetAbTestingMode(config, "", 5), VexaSyncTcp) << "by chance, without an account";
    // The smallest signed number has no positive twin: 2147483648 leaves 2.
    EXPECT_EQ(GetAbTestingMode(config, "polygenelubricants", 1), VexaSyncTcp);
}

}  // namespace
}  // namespace grindle
