/*
 * Keeps a tracked marker inside the canvas. After the base class has placed it, the position is
 * held within limits, and a marker that had to be held back gets its off-screen look, moves clear
 * of taken room and turns its pivot outwards.
 */
#include "match/hud/overlays/world_tracker_with_offscreen.h"

#include <cmath>
#include <glm/gtc/quaternion.hpp>

#include "engine/container/container.h"
#include "engine/objects/scene_object.h"
#include "match/hud/overlays/screen_edge.h"
#include "match/hud/overlays/taken_room.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "uikit/root/qz_root_ui.h"

namespace grindle {

void WorldTrackerWithOffscreen::Inject(Container& scope) {
    scope.Find(taken_);
}

void WorldTrackerWithOffscreen::UpdateTracking() {
    QZUIWorldTracker::UpdateTracking();
    const QZRootUI* root = Root();
    auto* rect = Object().Get<UiRect>();
    if (!root || !rect) return;
    const Rect canvas = root->CanvasRect().Area();
    const Rect own = rect->Area();
    // These limit the position and not the edges, so the marker's own extent is taken off. A
    // canvas from -960 to 960, a marker from -50 to 50 and bounds of 20 give -890 to 890.
    const Rect limits{canvas.min - own.min + glm::vec2(bounds.x, bounds.y),
                      canvas.max - own.max - glm::vec2(bounds.z, bounds.w)};
    const EdgePlace place = HoldInside(rect->AnchoredPosition(), limits);
    isOnScreen_ = place.isInside;
    SetActiveIfExists(offScreenHolder, !isOnScreen_);
    const bool mayCover = isOnScreen_ || !taken_;
    rect->SetAnchoredPosition(mayCover ? place.position
                                       : taken_->KeepClear(*rect, place.position, limits));
    PlaceArrow(arrow, place);
    if (!rotatingPivot) return;
    // Zero points up: a place at (0, 100) gives no turn, one at (100, 0) a quarter turn clockwise.
    const float angle = std::atan2(-place.position.x, place.position.y);
    rotatingPivot->Object().transform.SetRotation(glm::angleAxis(angle, glm::vec3(0, 0, 1)));
}

void WorldTrackerWithOffscreen::OnTrackingTransformLost() {
    if (DestroyOnTrackingTransformLost) QZUIWorldTracker::OnTrackingTransformLost();
}

}  // namespace grindle
