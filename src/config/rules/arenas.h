#pragma once

#include "config/meta/arenas.h"
#include "config/root/game_config_cache.h"

namespace grindle {

// The arena whose chest progress counts for this one. Throws when the parents lead in a circle.
const ArenaTemplate& GetParentProgressArena(const ArenaTemplate& arena);

// The enabled season that started last; null before the first.
const ArenaSeasonTemplate* FindCurrentSeason(const GameConfigCache& cache, DateTime now);
// How often the season has begun anew. A season without a length is one endless cycle.
int GetSeasonCycle(const ArenaSeasonTemplate& season, DateTime now);
DateTime GetSeasonCycleEnd(const ArenaSeasonTemplate& season, int cycle);
// The reward that these trophies earn at the end of a season's cycle; null below the first tier.
const ArenaSeasonRewardTier* GetRewardTier(const ArenaSeasonTemplate& season, int trophies);

// The division of a player whose trophies have changed, the same or another: up at once, down only
// below the margin that the old division grants.
const TrophyDivision* GetNextDivision(const GameConfigCache& cache, const TrophyDivision* current,
                                      int trophies);

}  // namespace grindle
