#pragma once

#include <functional>

#include "config/meta/rewards.h"
#include "foundation/math/fixed_number.h"

namespace grindle {

// What a player's statistics are worth by these terms.
FixedNumber GetScore(const List<Box<PlayerStatCalc>>& terms,
                     const std::function<FixedNumber(PlayerStatKey)>& statistic);

}  // namespace grindle
