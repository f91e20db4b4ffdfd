/*
 * Finds the first walking button in the HUD and passes the drag to it as a press and later a
 * release.
 */
#include "match/controls/walking_drags.h"

#include <algorithm>

#include "engine/container/container.h"
#include "gameui/root/game_root_ui.h"
#include "match/controls/buttons_control_ui.h"

namespace grindle {

void WalkingDrags::Inject(Container& scope) {
    scope.Find(ui_);
}

void WalkingDrags::OnDragBegin(const PointerEvent& event) {
    const auto* panel = ui_ ? ui_->HudLayer().FindFirst<ButtonsControlUI>() : nullptr;
    if (!panel) return;
    const auto stick = std::ranges::find_if(panel->Buttons(), &ButtonControlItem::IsForWalking);
    if (stick == panel->Buttons().end()) return;
    stick_ = *stick;
    PointerEvent press = event;
    // The stick should start where the finger came down, not where it was when the drag was
    // noticed.
    press.position = event.pressed;
    stick_->OnPress(press);
}

// The stick knows whose finger it follows; others may be lifted before.
void WalkingDrags::OnDragEnd(const PointerEvent& event) {
    // The weak reference covers a stick that went away during the drag.
    if (stick_) stick_->OnRelease(event);
}

}  // namespace grindle
