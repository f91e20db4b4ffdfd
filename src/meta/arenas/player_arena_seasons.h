#pragma once

#include <chrono>
#include <memory>
#include <optional>

#include "config/transfer/profile_inventory.h"
#include "foundation/time/date_time.h"
#include "meta/profile/player_component.h"

namespace grindle {

struct ArenaSeasonTemplate;

// The season that the player was last seen in. When its cycle is over, it pays by his trophies and
// lowers them.
class PlayerArenaSeasons : public AbstractPlayerTOComponent<&PlayerProfileTO::arenaSeasons> {
  public:
    const ArenaSeasonTemplate* PlayerSeason() const { return Data().season(); }
    int PlayerSeasonCycle() const { return Data().cycle; }

    // Asked all the time; null while nothing has changed. The rewards of what has ended meanwhile.
    std::shared_ptr<RewardingGroup> UpdateSeason();
    // His first one pays nothing, so it needs no moment in which that could be told.
    void BeginFirstSeason();
    // What so many season's ends make of the trophies.
    int SquishUsingSeason(int trophies, int numberOfTimes) const;
    std::optional<std::chrono::milliseconds> GetTimeRemainingToSeasonEnd() const;

  private:
    // Null when nothing has ended.
    const ArenaSeasonTemplate* FindEndedSeason(const ArenaSeasonTemplate* season, int cycle,
                                               DateTime now);
    void SetLeft(const ArenaSeasonTemplate* season, int cycle);
    std::shared_ptr<RewardingGroup> RewardSeason(const ArenaSeasonTemplate& season);
};

}  // namespace grindle
