/*
 * Plays an animation for the held and the disabled state of a button, and holds back the click
 * signal until the chosen animations have ended. ShowState picks the animation and Enter swaps it
 * for the one before. A click starts the Click routine, and while that runs, further clicks and
 * changes of state are ignored here.
 */
#include "uikit/controls/anim_sequencer_button.h"

namespace grindle {

namespace {

bool IsPlaying(const UIAnimSequencer* sequencer) {
    return sequencer && sequencer->IsPlaying();
}

void Rest(UIAnimSequencer* sequencer) {
    if (!sequencer) return;
    sequencer->SetPosition(0);
    sequencer->Pause();
}

}  // namespace

std::array<UIAnimSequencer*, 4> AnimSequencerButton::AllStates() const {
    return {states.ClickHeld, states.ClickReleased, states.ClickDisabled, states.Disabled};
}

void AnimSequencerButton::OnCreate() {
    Button::OnCreate();
    for (UIAnimSequencer* state : AllStates()) {
        if (state) state->Settings.Activation = ActivationTriggers::Never;
    }
}

void AnimSequencerButton::OnDisable() {
    Button::OnDisable();
    StopRoutines();  // who is switched off meanwhile was not clicked
    // Forgotten, so that the next Enter does not play backwards what has just been put to rest.
    currentState_ = nullptr;
    // Animations go back to their start, as nothing moves while the button is off, and half an
    // animation would greet whoever comes back.
    for (UIAnimSequencer* state : AllStates()) Rest(state);
}

void AnimSequencerButton::OnClick(const PointerEvent&) {
    if (IsAnimating()) return;
    if (Works()) {
        // Told before any animation; clicked follows at the end of the routine.
        OnClickImmediate.Dispatch();
        click_ = StartRoutine(Click());
    } else {
        OnClickDisabled.Dispatch();
        if (states.ClickDisabled) states.ClickDisabled->PlayFromStart();
    }
}

Routine AnimSequencerButton::Click() {
    if (waitForHeldAnim && IsPlaying(states.ClickHeld)) {
        // Letting go of the button may already have sent this animation backwards through Enter,
        // so it is turned forward again and awaited to its end.
        states.ClickHeld->PlayForward();
        co_await std::shared_ptr<const Waitable>(states.ClickHeld->GetSequence());
        Rest(states.ClickHeld);
    }
    // The held animation is reset and forgotten before the released one starts, so a later Enter
    // has nothing to reverse.
    Rest(std::exchange(currentState_, nullptr));
    if (states.ClickReleased) states.ClickReleased->PlayFromStart();
    // With no released animation, or when it is not to be awaited, the click is told at once.
    if (waitForReleasedAnim && IsPlaying(states.ClickReleased)) {
        co_await std::shared_ptr<const Waitable>(states.ClickReleased->GetSequence());
    }
    clicked.Dispatch();
}

void AnimSequencerButton::ShowState(ControlState state, bool instant) {
    Button::ShowState(state, instant);
    if (IsAnimating()) return;
    switch (state) {
        case ControlState::Normal:
        case ControlState::Highlighted:
            return Enter(nullptr);
        case ControlState::Pressed:
            // Without an animation for this state, the one shown before stays as it is.
            return states.ClickHeld ? Enter(states.ClickHeld) : void();
        case ControlState::Disabled:
            return states.Disabled ? Enter(states.Disabled) : void();
    }
}

void AnimSequencerButton::ClearState() {
    Button::ClearState();
    if (!IsAnimating()) Enter(nullptr);
}

void AnimSequencerButton::Enter(UIAnimSequencer* state) {
    // Entering the same state again does not reverse it, but only goes on playing forward.
    if (currentState_ && currentState_ != state) currentState_->PlayBackwards(backwardsTimeScale);
    currentState_ = state;
    if (state) state->PlayForward();
}

}  // namespace grindle
