/*
 * Keeps the state of a segment as it is set from outside and refreshes the look only when that
 * changes.
 */
#pragma once

#include "uikit/symbols/ui_state_item.h"

namespace grindle {

enum class DivisionSegmentState { Unlocked, Current, Locked, JustPassed };

// How a part of the trophy road looks.
class DivisionSegmentStateUI : public UIStateItemOf<DivisionSegmentState> {
  public:
    const std::optional<DivisionSegmentState>& State() const { return state_; }
    void SetState(DivisionSegmentState state) {
        // An empty state differs from every value, so the first call updates even for Unlocked.
        if (std::exchange(state_, state) != state) UpdateState();
    }

  protected:
    DivisionSegmentState Calculate() const override {
        return state_.value_or(DivisionSegmentState::Unlocked);
    }
    bool UseUpdateFrequency() const override { return false; }

  private:
    std::optional<DivisionSegmentState> state_;
};

}  // namespace grindle
