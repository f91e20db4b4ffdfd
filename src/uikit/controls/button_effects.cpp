/*
 * Small components that hang on to a ButtonSymbol by its signals or set its state. The sound and
 * the animations look for their button in OnStart and do nothing if there is none. The last one
 * works on a given list instead.
 */
#include "uikit/controls/button_effects.h"

#include "engine/frame/engine.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void ButtonSound::OnStart() {
    if (!button) button = GetComponentInParents<ButtonSymbol>(Object(), true);
    if (button) button->Clicked.Add(Bind<&ButtonSound::OnClicked>(this));
}
void ButtonSound::OnClicked(ButtonSymbol&) {
    GetEngine().audio.Post("ui-button-tap");
}

void ButtonAnimSequence::OnWake() {
    for (UIAnimSequence* own : {pressed, released}) {
        if (!own) continue;
        own->ActivationStyle = ActivationStyles::None;
        own->AllowPlaybackRetrigger = true;
    }
}

void ButtonAnimSequence::OnStart() {
    auto* button = GetComponentInParents<ButtonSymbol>(Object(), true);
    if (!button) return;
    // Listens only when there is something to play, be it its own or shared.
    if (pressed || sharedPressed) {
        button->InteractionStateChanged.Add(Bind<&ButtonAnimSequence::OnStateChanged>(this));
    }
    if (released || sharedReleased) {
        button->Clicked.Add(Bind<&ButtonAnimSequence::OnClicked>(this));
    }
}

void ButtonAnimSequence::OnStateChanged(ButtonSymbol& button) {
    const bool held = button.InteractionState() == InteractionStates::Pressed;
    // A button that is wholly disabled can still report a press, which must not be animated.
    if (held && button.Interactivity() != Interactivities::Disabled) {
        return Play(pressed, sharedPressed);
    }
    // This is whichever was started last, so a new state also takes back a released animation.
    if (sequence_) sequence_->Rewind(false);
    sequence_ = nullptr;
}

void ButtonAnimSequence::OnClicked(ButtonSymbol&) {
    Play(released, sharedReleased);
}

// A button that is pressed while it still grows into its place would keep the size of that moment.
void ButtonAnimSequence::Play(UIAnimSequence*& own, const SharedUIAnimSequenceSource* shared) {
    if (GetEngine().tweens.IsTweening(&Object())) return;
    // The parameter refers to the member, so a borrowed copy is kept there and is not borrowed
    // again the next time.
    if (!own) own = SharedUIAnimSequence::Borrow(Object(), shared);
    if (own) sequence_ = own->OnTriggerSequence();
}

void SetButtonDisabled::OnWake() {
    // The list must hold no null entries.
    for (ButtonSymbol* button : buttons) button->SetInteractivity(Interactivities::Disabled);
}

}  // namespace grindle
