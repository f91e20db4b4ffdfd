#include "match/hud/overlays/world_tracker_with_offscreen.h"

#include <cmath>
#include <glm/gtc/quaternion.hpp>

#include "engine/objects/scene_object.h"
#include "match/hud/overlays/screen_edge.h"
#include "uikit/root/qz_root_ui.h"

namespace grindle {

void WorldTrackerWithOffscreen::UpdateTracking() {
    QZUIWorldTracker::UpdateTracking();
    const QZRootUI* root = Root();
    auto* rect = Object().Get<UiRect>();
    if (!root || !rect) return;
    const Rect canvas = root->CanvasRect().Area();
    const Rect own = rect->Area();
    const EdgePlace place = HoldInside(rect->AnchoredPosition(),
                                       {canvas.min - own.min + glm::vec2(bounds.x, bounds.y),
                                        canvas.max - own.max - glm::vec2(bounds.z, bounds.w)});
    isOnScreen_ = place.isInside;
    rect->SetAnchoredPosition(place.position);
    PlaceArrow(arrow, place);
    if (!rotatingPivot) return;
    const float angle = std::atan2(-place.position.x, place.position.y);
    rotatingPivot->Object().transform.SetRotation(glm::angleAxis(angle, glm::vec3(0, 0, 1)));
}

void WorldTrackerWithOffscreen::OnTrackingTransformLost() {
    if (DestroyOnTrackingTransformLost) QZUIWorldTracker::OnTrackingTransformLost();
}

}  // namespace grindle
