/*
 * Turns pointer events and the control's own switch into one state, and shades the graphic by it.
 * The events only set flags; UpdateState derives the state from them and calls ShowState just when
 * it differs from the last. Controls with another look replace ShowState and ClearState and keep
 * the rest.
 */
#include "engine/ui/controls/selectable.h"

#include "engine/frame/engine.h"
#include "engine/tweens/value_tween.h"
#include "engine/ui/canvas/canvas_group.h"

namespace grindle {

void Selectable::OnCreate() {
    if (!graphic) graphic = Object().Get<Graphic>();
}

bool Selectable::Works() const {
    return interactable_ && IsInteractable(Object());
}

void Selectable::SetInteractable(bool interactable) {
    interactable_ = interactable;
    // A control that is not running catches up in OnEnable.
    if (Running()) UpdateState();
}

void Selectable::OnDisable() {
    // Flags left set would make the control come back pressed or highlighted.
    pointedAt_ = held_ = false;
    state_ = ControlState::Normal;
    ClearState();
}

void Selectable::OnPress(const PointerEvent&) {
    held_ = true;
    UpdateState();
}
void Selectable::OnRelease(const PointerEvent&) {
    held_ = false;
    UpdateState();
}
void Selectable::OnPointerEnter(const PointerEvent&) {
    pointedAt_ = true;
    UpdateState();
}
void Selectable::OnPointerExit(const PointerEvent&) {
    pointedAt_ = false;
    UpdateState();
}

void Selectable::UpdateState(bool instant) {
    // The order decides: disabled beats all else. A held control that the pointer has left is only
    // highlighted, and is pressed again when it returns.
    const ControlState state = !interactable_        ? ControlState::Disabled
                               : held_ && pointedAt_ ? ControlState::Pressed
                               : pointedAt_ || held_ ? ControlState::Highlighted
                                                     : ControlState::Normal;
    if (state != std::exchange(state_, state)) ShowState(state, instant);
}

void Selectable::ShowState(ControlState state, bool instant) {
    if (!graphic) return;
    // In the order of ControlState, whose values are the indices.
    const Colour colours[] = {shades.normal, shades.highlighted, shades.pressed, shades.disabled};
    const Colour& colour = colours[static_cast<size_t>(state)];
    // Two fades would both write the shade. The new one starts from the shade reached so far, so
    // nothing jumps.
    if (fade_) fade_->Kill();
    if (instant || shades.seconds <= 0) return graphic->SetShade(colour);
    fade_ = GetEngine().tweens.Start(To(PropertyOf<&Graphic::Shade, &Graphic::SetShade>(graphic),
                                        colour, {.seconds = shades.seconds, .realTime = true}));
}

void Selectable::ClearState() {
    if (fade_) fade_->Kill();
    if (graphic) graphic->SetShade(shades.normal);
}

}  // namespace grindle
