/*
 * Tells whether a step's list holds a kind, and how long the step takes with its delay counted
 * once.
 */
#include "uikit/sequences/ui_anim_sequence_step.h"

#include <algorithm>

namespace grindle {

bool UIAnimSequenceStep::Has(SequenceTypes type) const {
    return std::find(SequenceType.begin(), SequenceType.end(), type) != SequenceType.end();
}

float UIAnimSequenceStep::Length() const {
    const int passes = Loop ? std::max(1, LoopSettings.LoopCount) : 1;
    return Delay + static_cast<float>(passes) * Duration;
}

}  // namespace grindle
