/*
 * Moves two animations by setting their position, one for being on and one for being out of order.
 * OnWake puts them where they belong at once, and OnUpdate brings them nearer frame by frame, so a
 * change midway simply turns them round.
 */
#include "uikit/controls/anim_sequencer_toggle.h"

#include "engine/frame/engine.h"
#include "engine/math/approach.h"

namespace grindle {

void AnimSequencerToggle::OnCreate() {
    Toggle::OnCreate();
    for (UIAnimSequencer* state : {States.Selected, States.Disabled}) {
        if (state) state->Settings.Activation = ActivationTriggers::Never;
    }
}

void AnimSequencerToggle::OnWake() {
    const auto show = [](UIAnimSequencer* sequencer, bool on) {
        if (!sequencer) return;
        sequencer->Create();
        // The sequencer goes back from its middle, where everything in it has begun.
        sequencer->SetPosition(sequencer->Duration() / 2);
        // The flag becomes second 0 or 1, which is the start or the end of an animation of one
        // second.
        sequencer->SetPosition(on);
    };
    show(States.Selected, IsOn());
    show(States.Disabled, !Interactable());
}

void AnimSequencerToggle::OnUpdate() {
    Move(States.Disabled, !Interactable());
    Move(States.Selected, IsOn());
}

void AnimSequencerToggle::Move(UIAnimSequencer* sequencer, bool on) const {
    if (!sequencer) return;
    const auto now = static_cast<float>(sequencer->Time());
    const float target = on;
    if (std::abs(now - target) < 1e-6f) return;
    const float speed = target < now ? BackwardsTimeScale : ForwardsTimeScale;
    const auto end = target * static_cast<float>(sequencer->Duration());
    // From 0.5 towards 1, at speed 2 and with a frame of 0.1 seconds, it comes to 0.7.
    const float moved = MoveTowards(now, end, speed * GetEngine().time.delta);
    if (moved != now) sequencer->SetPosition(moved);
}

}  // namespace grindle
