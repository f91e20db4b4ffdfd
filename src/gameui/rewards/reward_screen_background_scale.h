#pragma once

#include "engine/container/container.h"
#include "foundation/signals/signal.h"
#include "uikit/sequencer/actions/custom_action.h"

namespace grindle {

// How large the background behind reward screens is, 1 being its usual size.
class RewardScreenBackgroundScaleSignal : public Signal<float> {};

// Lets the background behind reward screens grow while a sequencer plays.
class RewardScreenBackgroundScaleStep : public UIAnimCustomActionComponent {
  public:
    float scaleTo = 1;  // the size at the end of the step, never below 1

    void Inject(Container& scope) override { scope.Find(scaleSignal_); }
    void PerformAction(float easedValue) override {
        if (scaleSignal_) scaleSignal_->Dispatch(1 + std::max(0.0f, (scaleTo - 1) * easedValue));
    }

    static constexpr auto Fields() { return FieldsOf<&RewardScreenBackgroundScaleStep::scaleTo>(); }

  private:
    RewardScreenBackgroundScaleSignal* scaleSignal_ = nullptr;
};

}  // namespace grindle
