/*
 * Every late update puts the rect small into the canvas corner while keys are used, and restores
 * it once when fingers take over.
 */
#include "match/controls/keys_place.h"

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "gameui/root/game_root_ui.h"

namespace grindle {

void KeysPlace::Inject(Container& scope) {
    scope.Find(ui_);
}

void KeysPlace::OnLateUpdate() {
    if (!ui_) return;
    auto& rect = *Object().Get<UiRect>();
    Transform& transform = Object().transform;
    if (!GetEngine().input.usesFingers) {
        // Saved only on the first frame in the corner, or the corner itself would become the
        // authored place.
        if (!authored_) authored_ = rect.GetPlacement();
        const UiRect& canvas = ui_->CanvasRect();
        const glm::vec3 corner = canvas.WorldCorners()[3];
        transform.SetLocalScale(glm::vec3(scale));
        // At a canvas scale of 2, a place of -100 lies 200 to the left.
        transform.SetPosition(corner + glm::vec3(place, 0) * canvas.Object().transform.Scale().x);
    } else if (authored_) {
        transform.SetLocalScale(glm::vec3(1));
        rect.Place(*std::exchange(authored_, {}));
    }
}

}  // namespace grindle
