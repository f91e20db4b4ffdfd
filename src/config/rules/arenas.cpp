/*
 * Answers questions about arenas, their seasons and the trophy divisions from configuration
 * records, a time and a trophy count. Nothing is stored here, so the caller keeps the current
 * division and passes it back in. Several lookups keep the last match in a list and so depend on
 * its order.
 */
#include "config/rules/arenas.h"

#include <limits>

namespace grindle {

const ArenaTemplate& GetParentProgressArena(const ArenaTemplate& arena) {
    constexpr int kMostSteps = 21;
    const ArenaTemplate* root = &arena;
    for (int step = 0; const ArenaTemplate* parent = root->parentProgress(); ++step) {
        // Up to 21 parents are followed; a further one is taken for a circle.
        if (step == kMostSteps) {
            throw Error("Loopback arena progress parent detected for " + root->id);
        }
        root = parent;
    }
    return *root;
}

const ArenaSeasonTemplate* FindCurrentSeason(const GameConfigCache& cache, DateTime now) {
    const ArenaSeasonTemplate* current = nullptr;
    for (const ArenaSeasonTemplate* season : cache.SortedArenaSeasons) {
        // Each later match replaces the one before, so the seasons must be sorted by their start.
        if (season->enabled && season->startTime() <= now) current = season;
    }
    return current;
}

int GetSeasonCycle(const ArenaSeasonTemplate& season, DateTime now) {
    if (season.cycleDurationMsecs <= 0) return 0;
    // Cycles count from 0: with 10-day cycles, 25 days after the start is cycle 2, which ends
    // after 30 days.
    return static_cast<int>((now - season.startTime()) / season.cycleDuration());
}

DateTime GetSeasonCycleEnd(const ArenaSeasonTemplate& season, int cycle) {
    if (season.cycleDurationMsecs <= 0) return DateTime::max();
    return season.startTime() + season.cycleDuration() * (int64_t{cycle} + 1);
}

const ArenaSeasonRewardTier* GetRewardTier(const ArenaSeasonTemplate& season, int trophies) {
    const ArenaSeasonRewardTier* reached = nullptr;
    for (const auto& tier : season.rewardTiers) {
        if (!tier) continue;
        // Stops at the first tier out of reach, so the tiers must be listed by rising minimum.
        if (tier->min > trophies) break;
        reached = tier.Get();
    }
    return reached;
}

const TrophyDivision* GetNextDivision(const GameConfigCache& cache, const TrophyDivision* current,
                                      int trophies) {
    const TrophyDivision* reached = cache.GetTrophyDivisionByTrophies(trophies);
    if (!current || !reached) return reached;
    if (reached->minTrophies > current->minTrophies && trophies >= reached->minTrophies) {
        return reached;
    }
    // A value below 1 means no margin. If a division starts at 1000 and is lost at 950, a player
    // with 950 stays and one with 949 drops.
    const int lostBelow =
        current->loseRankAtTrophies >= 1 ? current->loseRankAtTrophies : current->minTrophies;
    return trophies < lostBelow ? reached : current;
}

}  // namespace grindle
