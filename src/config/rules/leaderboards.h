#pragma once

#include <string_view>
#include <vector>

#include "config/meta/leaderboards.h"

namespace grindle {

// Whether matches of a region count for the leaderboard.
bool AdmitsRegion(const LeaderboardGroup& leaderboard, std::string_view region);

// The reward of exactly this position: a row's `maxPos` does not count. Null if there is none.
const LeaderboardRewardTemplate* FindRewardForPos(
    const List<Box<LeaderboardRewardTemplate>>& rewards, int position);

// The stages of a season that a member of a guild may claim, by their place in the list: those that
// the guild has reached since the member joined.
std::vector<int> GetReachedStages(const GuildSeasonTemplate& season, int guildPoints,
                                  int pointsWhenJoined);

}  // namespace grindle
