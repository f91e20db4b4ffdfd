/*
 * Lets a key press a button just where a click would. The graphic found at the button's middle
 * must be the button's own or lie below it; then press, release and click follow in the order of a
 * real pointer.
 */
#include "uikit/controls/struck_button.h"

#include "engine/frame/engine.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/graphic.h"
#include "engine/ui/ui_rect.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

bool IsWithinReach(const ButtonSymbol& button) {
    const SceneObject& object = button.Object();
    const auto* rect = object.Get<UiRect>();
    if (!rect || button.Interactivity() == Interactivities::Disabled || !IsInteractable(object)) {
        return false;
    }
    const auto corners = rect->WorldCorners();
    // Corners 0 and 2 lie opposite each other, so half their sum is the middle.
    const Graphic* met = button.GetEngine().ui.Find(glm::vec2(corners[0] + corners[2]) * 0.5f);
    return met && met->Object().IsWithin(object);
}

void Strike(ButtonSymbol& button) {
    if (button.Object().Get<OnlyByHand>() || !IsWithinReach(button)) return;
    button.OnPress({});
    button.OnRelease({});
    button.OnClick({});
}

}  // namespace grindle
