#include "config/rules/leaderboards.h"

#include <algorithm>
#include <ranges>

namespace grindle {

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
    for (const auto& row : rewards | std::views::reverse) {
        if (row && row->minPos == position) return row.Get();
    }
    return nullptr;
}

}  // namespace grindle
