#pragma once

#include "foundation/math/fixed_number.h"
#include "simulation/core/component.h"

namespace grindle {

// How far the views have run ahead of the last frame. Changes nothing that the match depends on.
class WorldPrediction : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "WorldPrediction"; }
    void Tick() override { PredictedDeltaTime = FixedNumber::Zero; }

    // Called for each picture, with the time since the last one.
    void Predict(FixedNumber deltaTime);

    FixedNumber PredictedDeltaTime;  // seconds
    bool HadPredicted() const { return PredictedDeltaTime > 0; }
    int PredictedFrame() const;
    FixedNumber TotalPredictedTime() const;
};

}  // namespace grindle
