#pragma once

#include <string_view>

#include "config/meta/leaderboards.h"

namespace grindle {

// Whether matches of a region count for the leaderboard.
bool AdmitsRegion(const LeaderboardGroup& leaderboard, std::string_view region);

// The reward of exactly this position: a row's `maxPos` does not count. Null if there is none.
const LeaderboardRewardTemplate* FindRewardForPos(
    const List<Box<LeaderboardRewardTemplate>>& rewards, int position);

}  // namespace grindle
