/*
 * Answers three separate questions about leaderboards and guild seasons from the configured lists,
 * without keeping any state.
 */
#include "config/rules/leaderboards.h"

#include <algorithm>
#include <ranges>

namespace grindle {

// Entries are read in order and the first that names the region decides. An entry with '!' shuts
// out its region and admits those not listed: {"!eu"} admits "us", {"us"} does not admit "eu".
bool AdmitsRegion(const LeaderboardGroup& leaderboard, std::string_view region) {
    if (leaderboard.submissionRegions.empty()) return true;
    if (region.empty()) return false;
    bool admitsOthers = false;
    for (const std::string_view entry : leaderboard.submissionRegions) {
        if (entry == region) return true;
        if (!entry.starts_with('!')) continue;
        if (entry.substr(1) == region) return false;
        admitsOthers = true;
    }
    return admitsOthers;
}

const LeaderboardRewardTemplate* FindRewardForPos(
    const List<Box<LeaderboardRewardTemplate>>& rewards, int position) {
    // Read from the back, so the last of several rows with the same minPos wins.
    for (const auto& row : rewards | std::views::reverse) {
        if (row && row->minPos == position) return row.Get();
    }
    return nullptr;
}

std::vector<int> GetReachedStages(const GuildSeasonTemplate& season, int guildPoints,
                                  int pointsWhenJoined) {
    std::vector<int> reached;
    int64_t required = 0;
    for (size_t i = 0; i < season.rewardStages.size(); ++i) {
        if (season.rewardStages[i]) required += season.rewardStages[i]->requiredPoints;
        // Requirements add up: stages of 100 and 50 points are reached at 100 and 150. A guild
        // with 160 points gives a member who joined at 100 only stage 1.
        if (guildPoints >= required && pointsWhenJoined < required) {
            reached.push_back(static_cast<int>(i));
        }
    }
    return reached;
}

}  // namespace grindle
