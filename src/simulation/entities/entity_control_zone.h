#pragma once

#include <optional>
#include <string>

#include "foundation/signals/fast_signal.h"
#include "simulation/entities/entity_component.h"
#include "simulation/entities/entity_objective_interest.h"

namespace grindle {

// A zone that teams capture by standing in it with more heroes than the others. The payload is one
// that moves; its body pushes heroes aside.
class EntityControlZone : public AbstractEntityComponent, public IEntityObjectiveInterest {
  public:
    const char* Name() const override { return "EntityControlZone"; }
    using AbstractEntityComponent::SetParent;
    void SetParent(Entity& parent) override;
    void Tick() override;
    void OnRemoved() override;

    // Sets the zone's times in seconds: how long a full timer takes to fall when another team
    // stands in the zone, and when nobody leads; 0: it does not.
    void SetTimings(FixedNumber captureTime, FixedNumber decaptureTime,
                    FixedNumber inactiveDecayTime);
    void SetEnabled(bool enabled);
    std::string zoneName;
    int CapturableTeamsMask = 0;  // a bit for each team; 0: all teams
    bool PauseWhileContested = false;
    std::optional<bool> HighPriorityForAIOverride;

    int OwningTeam() const { return owningTeam_; }                      // 0: nobody's
    int CurrentlyWinningTeam() const { return currentlyWinningTeam_; }  // whom the timer counts for
    int LargestTeamThisFrame() const { return largestTeam_; }           // -1: a tie
    int WinningEntitiesCount() const { return winningCount_; }          // ahead of the next team
    int GetTeamEntitiesCount(int team) const;
    FixedNumber Timer() const { return timer_; }
    FixedNumber Progress() const { return timer_ / captureTime_; }
    bool Contested() const { return contested_; }

    FVector Position() const override;
    FixedNumber ZoneRadius() const override { return zoneRadius_; }
    bool Enabled() const override { return enabled_; }
    bool IsHighPriorityFor(const Entity& other) const override;
    bool WithinZoneRadius(const Entity& other) const;

    FastSignal<EntityControlZone&, int> Captured;          // by that team
    FastSignal<EntityControlZone&, int, int> Neutralized;  // by that team, from that team
    FastSignal<int> PlayerEntered;                         // of that team
    FastSignal<bool> ContestedChanged;
    FastSignal<int> NoMoreEntitiesOnWinning;  // the lead that was lost

  private:
    struct Lead {
        int team = 0;
        int count = 0;
        int second = 0;
        void Count(int entityTeam, int entities);
    };
    Lead CountHeroes();
    void PushOut(Entity& hero) const;
    void CountTime(int leader);
    bool CheckDeactivate(int leader);

    List<int> teamCounts_;  // entry 0 is team 1
    List<int> previousCounts_;
    FixedNumber zoneRadius_;
    bool enabled_ = true;
    FixedNumber captureTime_;
    FixedNumber decaptureRate_;
    FixedNumber inactiveRate_;
    int owningTeam_ = 0;
    int currentlyWinningTeam_ = 0;
    int largestTeam_ = 0;
    int winningCount_ = 0;
    FixedNumber timer_;
    bool contested_ = false;
};

}  // namespace grindle
