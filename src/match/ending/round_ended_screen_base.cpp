/*
 * Shows the countdown to the next round and lets held input quicken a screen's waits through
 * ISetTimeScale.
 */
#include "match/ending/round_ended_screen_base.h"

#include "engine/frame/engine.h"
#include "match/ending/next_round_text.h"

namespace grindle {

void RoundEndedScreenBase::OnUpdate() {
    if (!nextRoundTxt) return;
    nextRoundTxt->SetText(GetNextRoundInTimeString(NextRoundStartTime, GetEngine().time.real));
}

void RoundEndedFastForward::OnUpdate() {
    const Input& input = GetEngine().input;
    const bool holds = !input.Touches().empty() || input.ButtonHeld(0) || input.ButtonHeld(1);
    // Set every frame, so letting go restores 1. At speed 5 a new Wait(2) takes 0.4 seconds.
    SetTimeScale(holds ? fastForwardSpeed : 1);
}

// The screen may have ended before this button.
void RoundEndedFastForward::SetTimeScale(float timeScale) const {
    auto* screen = target_ ? target_->Get<ISetTimeScale>() : nullptr;
    if (screen) screen->SetTimeScale(timeScale);
}

}  // namespace grindle
