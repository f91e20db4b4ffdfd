/*
 * Moves the views on between frames and adds up how far they have gone, a sum that Tick sets back
 * to zero.
 */
#include "simulation/io/world_prediction.h"

#include "simulation/core/world.h"
#include "simulation/entities/world_entities.h"

namespace grindle {

void WorldPrediction::Predict(FixedNumber deltaTime) {
    if (World->Frame() < 1) return;
    PredictedDeltaTime += deltaTime;
    World->Entities->PredictView(deltaTime);
}

int WorldPrediction::PredictedFrame() const {
    if (!HadPredicted()) return World->Frame();
    // With 0.05 seconds per frame, 0.08 predicted seconds are 1.6 frames and round to 2.
    return World->Frame() + FixedMath::RoundToInt(PredictedDeltaTime / World->SecondsPerFrame());
}

FixedNumber WorldPrediction::TotalPredictedTime() const {
    return World->Time() + PredictedDeltaTime;
}

}  // namespace grindle
