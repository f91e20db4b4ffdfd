/*
 * Carries the figures between the saved record and PlayerStats: loading resets them first, so none
 * of an earlier profile remain, and saving writes nothing while there are no figures.
 */
#pragma once

#include "meta/profile/player_component.h"
#include "simulation/players/player_stats.h"

namespace grindle {

// The figures of all matches so far.
class PlayerProfileStats : public IPlayerComponent, public PlayerStats {
  public:
    void PopulateFromTO(const PlayerProfileTO& profileTO) override {
        Reset();
        PlayerStats::PopulateFromTO(profileTO.stats.Get());
    }
    void PopulateToTO(PlayerProfileTO& profileTO) const override {
        if (auto stats = GetTOs(); !stats.empty()) profileTO.stats.Make().stats = std::move(stats);
    }
};

}  // namespace grindle
