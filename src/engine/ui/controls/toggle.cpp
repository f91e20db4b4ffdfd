/*
 * Keeps a switch and its mark in step. OnCreate shows the initial state silently; later changes go
 * through SetOn, which dispatches `changed`.
 */
#include "engine/ui/controls/toggle.h"

#include "engine/objects/scene_object.h"

namespace grindle {

void Toggle::OnCreate() {
    Selectable::OnCreate();
    if (mark) mark->SetActive(on_);
}

void Toggle::SetOn(bool on) {
    if (on == on_) return;
    on_ = on;
    if (mark) mark->SetActive(on);
    changed.Dispatch(on);
}

void Toggle::OnClick(const PointerEvent&) {
    if (Works()) SetOn(!on_);
}

}  // namespace grindle
