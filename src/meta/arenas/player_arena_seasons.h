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
// lowers them. Only time ends it: when the device's date is set ahead, he stays in his as long as
// it would have lasted, and when it is set back, he is in that of the day at once.
class PlayerArenaSeasons : public AbstractPlayerTOComponent<&PlayerProfileTO::arenaSeasons> {
  public:
    const ArenaSeasonTemplate* PlayerSeason() const { return Read().season(); }
    int PlayerSeasonCycle() const { return Read().cycle; }

    // The rewards of seasons that ended; null while none has. To be asked all the time.
    std::shared_ptr<RewardingGroup> UpdateSeason();
    // The player's first season pays nothing, so it needs no moment in which that could be told.
    void BeginFirstSeason();
    // The trophies that are left after so many ends of a season.
    int SquishUsingSeason(int trophies, int numberOfTimes) const;
    std::optional<std::chrono::milliseconds> GetTimeRemainingToSeasonEnd() const;

    void CorrectTimes(const ClockStep& step) override;

  private:
    struct Cycle {
        const ArenaSeasonTemplate* season;
        int number;
        bool operator==(const Cycle&) const = default;
    };
    Cycle Current() const { return {PlayerSeason(), PlayerSeasonCycle()}; }
    Cycle Left() const { return {Read().leftSeason(), Read().leftCycle}; }
    Cycle FindCycle(DateTime date) const;
    // The date as it was when he came into the cycle.
    DateTime DateOfCycle() const;
    void Enter(const Cycle& cycle);
    void Leave();
    void ComeBack();
    std::shared_ptr<RewardingGroup> End(const Cycle& cycle);
    std::shared_ptr<RewardingGroup> RewardSeason(const ArenaSeasonTemplate& season);
};

}  // namespace grindle
