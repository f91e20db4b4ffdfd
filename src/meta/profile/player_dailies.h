#pragma once

#include <memory>

#include "meta/profile/player_component.h"

namespace grindle {

class ValueModifiers;

// The daily reward: a box for the first win of the day.
class PlayerDailies : public AbstractPlayerTOComponent<&PlayerProfileTO::dailies> {
  public:
    // Opens the box. Returns what was in it; null when it is not due.
    std::shared_ptr<RewardingGroup> TryClaimMatchWinDaily(const ValueModifiers& modifiers);
    void DebugResetTimers();

    void CorrectTimes(const ClockStep& step) override;
};

}  // namespace grindle
