/*
 * Passes each phase from the sequencer on to a step's actions in their order, and works out when
 * the step starts. Steps share time and stride by reference, so they must be performed in their
 * authored order.
 */
#include "uikit/sequencer/ui_anim_sequencer_step.h"

#include <algorithm>

namespace grindle {

void UIAnimSequencerStep::Initialise(UIAnimSequencer& sequencer) {
    Sequencer = &sequencer;
    for (const auto& action : Actions) action->Initialise(*this);
}

void UIAnimSequencerStep::Cache(ObjectActionMap& resetMap) {
    for (const auto& action : Actions) action->Cache(resetMap);
}

void UIAnimSequencerStep::Prepare(ObjectActionMap& preparationMap) {
    for (const auto& action : Actions) action->Prepare(preparationMap);
}

void UIAnimSequencerStep::Perform(Sequence& sequence, double& time, double& stride) {
    UpdateTiming(time, stride);
    for (const auto& action : Actions) action->Perform(time, sequence);
}

void UIAnimSequencerStep::UpdateTiming(double& time, double& stride) const {
    // With time 0.001 and stride 1.1, an Append step starts at 1.101 with a stride of 0; Join
    // keeps both.
    if (Flow == FlowTypes::Append) time += std::exchange(stride, 0);
    // A step that repeats takes one pass more than it shows: a beat before what follows.
    const int passes = LoopSettings.Repeats() ? LoopSettings.LoopCount + 1 : 1;
    stride = std::max<double>(stride, Delay + passes * Duration);
}

}  // namespace grindle
