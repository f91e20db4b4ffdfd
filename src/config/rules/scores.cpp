/*
 * Adds up statistics times their multipliers, each product held within its own limits.
 */
#include "config/rules/scores.h"

#include <algorithm>

namespace grindle {

FixedNumber GetScore(const List<Box<PlayerStatCalc>>& terms,
                     const std::function<FixedNumber(PlayerStatKey)>& statistic) {
    FixedNumber score;
    for (const auto& term : terms) {
        if (!term) continue;
        FixedNumber worth =
            statistic(term->stat) * FixedNumber::FromThreeDecimal(term->multiplier3dp);
        // A maximum of 0 means no cap. The minimum has no such exception: at 0 it lifts negative
        // worths to 0, and it wins over a lower maximum.
        if (term->max3dp != 0) {
            worth = std::min(worth, FixedNumber::FromThreeDecimal(term->max3dp));
        }
        score += std::max(worth, FixedNumber::FromThreeDecimal(term->min3dp));
    }
    return score;
}

}  // namespace grindle
