#pragma once

#include <string>
#include <vector>

#include "config/gameplay/level_rules.h"
#include "foundation/math/fixed_number.h"
#include "foundation/signals/signal.h"
#include "simulation/core/component.h"

namespace grindle {

// The clock of the round, and the step of the rules that counts at each moment.
class LevelRules : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "LevelRules"; }
    using AbstractWorldComponent::SetParent;
    void SetParent(GameWorld& world) override;
    void Tick() override;

    const LevelRuleTemplate& Rule() const;
    const LevelRuleStepTemplate& CurrentStep() const { return *Rule().steps[stepIndex_]; }
    Signal<> NextStep;

    // The start and end of the round in world seconds; an end of 0: none.
    FixedNumber StartTime() const { return startTime_; }
    FixedNumber EndTime() const { return endTime_; }
    FixedNumber EndTimeFromStart() const { return endTimeFromStart_; }
    FixedNumber TimeSinceStart() const;
    bool WithinActiveTime() const;
    // Lets the round wait at a second after its start, and only the round: fights go on.
    void HoldAt(FixedNumber secondsSinceStart);
    void AddTime(FixedNumber seconds);
    void AddOverTime(FixedNumber seconds);
    bool IsInOvertime() const { return isInOvertime_; }
    Signal<> OvertimeEntered;
    std::string GetTimeForDisplay() const;  // "02:05", or nothing

    int NumberOfTeams() const;  // at least 1
    int MaxNumberOfPlayers() const;
    int PlayersPerTeam() const;
    bool CanChangeClassAnywhere() const { return Rule().canChangeClassAnywhere; }
    bool ShouldRefundScoreOnRevive() const;
    bool UseInGameAchievements() const;
    bool AwardHeroXP() const;
    bool AwardWeaponXP() const;
    std::string GetControlZoneName(size_t index) const;

    // Whether a team may still go further ahead of the others.
    bool CanScore(int team, const List<int>& teamScores) const;

  private:
    void SetStep(size_t index);

    size_t stepIndex_ = 0;
    FixedNumber startTime_;
    FixedNumber endTime_;
    FixedNumber endTimeFromStart_;
    bool isInOvertime_ = false;
};

}  // namespace grindle
