/*
 * Checks that GetScore bounds each term by itself before adding: the same term stands in the list
 * twice, so each expected total is twice one bounded value.
 */
#include "config/rules/scores.h"

#include <gtest/gtest.h>

#include "support/record.h"

namespace grindle {
namespace {

TEST(Scores, AddTermsWithinTheirBounds) {
    const auto score = [](int value, int min3dp, int max3dp) {
        List<Box<PlayerStatCalc>> terms{With<PlayerStatCalc>([&](auto& term) {
            term.stat = PlayerStatKey::Damage;
            term.multiplier3dp = 500;
            term.min3dp = min3dp;
            term.max3dp = max3dp;
        })};
        terms.push_back(terms.front());
        return GetScore(terms,
                        [&](PlayerStatKey stat) {
                            return FixedNumber::FromInt(stat == PlayerStatKey::Damage ? value : 0);
                        })
            .DoubleValue();
    };
    // 3 times 0.5 is 1.5, so a max3dp of 0 sets no upper limit.
    EXPECT_EQ(score(3, 0, 0), 2 * 1.5);
    EXPECT_EQ(score(3, 0, 1000), 2 * 1.0);
    EXPECT_EQ(score(3, 2000, 0), 2 * 2.0);
    // A min3dp of 0 does bind: -1.5 is raised to 0.
    EXPECT_EQ(score(-3, 0, 0), 0);
}

}  // namespace
}  // namespace grindle
