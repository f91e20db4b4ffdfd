/*
 * Has the UI collect anew when a group or mask comes or goes, and asks the groups around an object
 * whether controls work.
 */
#include "engine/ui/canvas/canvas_group.h"

#include "engine/frame/engine.h"

namespace grindle {

void CanvasPart::OnEnable() {
    GetEngine().ui.Restructure();
}

void CanvasPart::OnDisable() {
    GetEngine().ui.Restructure();
}

bool IsInteractable(const SceneObject& object) {
    // Starts at the object itself; a single running group that forbids is enough.
    for (const SceneObject* at = &object; at; at = at->Parent()) {
        const auto* group = at->Get<CanvasGroup>();
        if (group && group->Running() && !group->interactable) return false;
    }
    return true;
}

}  // namespace grindle
