/*
 * Holds whether a button is enabled and whether it is pressed, and tells listeners when either
 * changes. Pointer events drive the pressed state, and a click must pass several checks before it
 * is told, first by onClick and then by Clicked.
 */
#include "uikit/controls/button_symbol.h"

#include "engine/ui/canvas/canvas_group.h"
#include "uikit/symbols/texts_symbol.h"

namespace grindle {

void ButtonSymbol::SetInteractivity(Interactivities interactivity) {
    // The new value is stored before anyone is told, so listeners read it from the button; setting
    // the same value again tells nobody.
    if (std::exchange(interactivity_, interactivity) == interactivity) return;
    InteractivityChanged.Dispatch(*this);
}

void ButtonSymbol::SetInteractionState(InteractionStates state) {
    if (std::exchange(interactionState_, state) == state) return;
    InteractionStateChanged.Dispatch(*this);
}

TextsSymbol* ButtonSymbol::GetTexts() const {
    return Object().Get<TextsSymbol>();
}
void ButtonSymbol::SetText(std::string_view text, size_t index) {
    if (TextsSymbol* texts = GetTexts()) texts->SetText(text, index);
}

void ButtonSymbol::OnDisable() {
    // A press during which the button was switched off no longer counts as a click; the next press
    // clears this.
    pressIsOver_ = true;
    SetInteractionState(InteractionStates::Normal);
}

void ButtonSymbol::OnPress(const PointerEvent&) {
    pressIsOver_ = false;
    if (IsInteractable(Object())) SetInteractionState(InteractionStates::Pressed);
}
void ButtonSymbol::OnRelease(const PointerEvent&) {
    SetInteractionState(InteractionStates::Normal);
}
void ButtonSymbol::OnClick(const PointerEvent&) {
    // Only Disabled stops a click here, so DisabledInteractable still lets it through.
    if (interactivity_ == Interactivities::Disabled || pressIsOver_) return;
    if (!IsInteractable(Object())) return;
    onClick.Raise();
    Clicked.Dispatch(*this);
}

}  // namespace grindle
