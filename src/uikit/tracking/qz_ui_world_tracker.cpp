/*
 * Moves a UI rect in each late update to where a point of the world appears on the canvas. The
 * target is either a weakly held object or a fixed position; each way to start tracking clears the
 * other, so at most one is set. Once neither is left, the late update calls the loss hook, which
 * by default destroys the element.
 */
#include "uikit/tracking/qz_ui_world_tracker.h"

#include "engine/frame/engine.h"
#include "engine/render/stage/camera.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "uikit/root/qz_root_ui.h"

namespace grindle {

void QZUIWorldTracker::Track(glm::vec3 worldPosition, glm::vec2 screenOffset) {
    object_ = nullptr;
    // WorldOffset is not touched here and is still added to the position.
    position_ = worldPosition;
    ScreenOffset = screenOffset;
    UpdateTracking();
}

void QZUIWorldTracker::Track(SceneObject& object, glm::vec2 screenOffset, glm::vec3 worldOffset) {
    position_.reset();
    object_ = &object;
    WorldOffset = worldOffset;
    ScreenOffset = screenOffset;
    UpdateTracking();
}

std::optional<glm::vec3> QZUIWorldTracker::WorldPoint() const {
    if (object_) return object_->transform.Position() + WorldOffset;
    if (position_) return *position_ + WorldOffset;
    return {};
}

const Camera* QZUIWorldTracker::ViewingCamera() const {
    return Cam ? Cam.Get() : GetEngine().stage.MainCamera();
}

QZRootUI* QZUIWorldTracker::Root() const {
    return GetComponentInParents<QZRootUI>(Object(), false);
}

void QZUIWorldTracker::OnLateUpdate() {
    if (object_ || position_) {
        UpdateTracking();
    } else {
        OnTrackingTransformLost();
    }
}

void QZUIWorldTracker::UpdateTracking() {
    const auto point = WorldPoint();
    const QZRootUI* root = Root();
    auto* rect = Object().Get<UiRect>();
    // Enabling can come before a target is set; the rect then stays where it is.
    if (!point || !root || !rect) return;
    rect->SetAnchoredPosition(root->WorldToScreenAnchor(*point, ViewingCamera()) + ScreenOffset);
}

void QZUIWorldTracker::OnTrackingTransformLost() {
    Object().Destroy();
}

}  // namespace grindle
