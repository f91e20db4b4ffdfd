/*
 * Each tracking update first lets the base class place the element, then holds that place inside
 * the safe area, less the free borders in bounds. Whether it had to be held back decides if
 * offScreenHolder is shown and if room that is already taken is avoided. The arrow and the pivot
 * are then set from the place on the edge.
 */
#include "worldview/overlays/world_tracker_with_offscreen.h"

#include <cmath>
#include <glm/gtc/quaternion.hpp>

#include "engine/container/container.h"
#include "engine/objects/scene_object.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "uikit/root/qz_root_ui.h"
#include "worldview/overlays/screen_edge.h"
#include "worldview/overlays/taken_room.h"

namespace grindle {
namespace {

// The middle of an element's parent, seen from that of the canvas: a notch moves it.
glm::vec2 MiddleOfParent(const UiRect& element, const UiRect& canvas) {
    const UiRect* parent = element.Parent();
    if (!parent) return {0, 0};
    const glm::vec3 middle =
        parent->Object().transform.PointToWorld(glm::vec3(parent->Area().Centre(), 0));
    return glm::vec2(canvas.Object().transform.PointToLocal(middle)) - canvas.Area().Centre();
}

}  // namespace

void WorldTrackerWithOffscreen::Inject(Container& scope) {
    scope.Find(taken_);
}

void WorldTrackerWithOffscreen::UpdateTracking() {
    QZUIWorldTracker::UpdateTracking();
    const QZRootUI* root = Root();
    auto* rect = Object().Get<UiRect>();
    if (!root || !rect) return;
    const Rect canvas = root->SafeArea();
    const Rect own = rect->Area();
    const glm::vec2 middle = MiddleOfParent(*rect, root->CanvasRect());
    // The limits are for the anchored point, so the element's own extent is taken off: with a
    // canvas from -960 to 960, an element from -50 to 50, 20 free at the left and no offset of the
    // parent, x goes no lower than -890.
    const Rect limits{canvas.min - middle - own.min + glm::vec2(bounds.x, bounds.y),
                      canvas.max - middle - own.max - glm::vec2(bounds.z, bounds.w)};
    const EdgePlace place = HoldInside(rect->AnchoredPosition() - middle, limits);
    isOnScreen_ = place.isInside;
    SetActiveIfExists(offScreenHolder, !isOnScreen_);
    const bool mayCover = isOnScreen_ || !taken_;
    rect->SetAnchoredPosition(mayCover ? place.position
                                       : taken_->KeepClear(*rect, place.position, limits));
    PlaceArrow(arrow, place);
    if (!rotatingPivot) return;
    // Straight above the middle this is 0; at x 100 and y 0 it is -90 degrees, which turns the top
    // to the right.
    const float angle = std::atan2(-place.position.x, place.position.y);
    rotatingPivot->Object().transform.SetRotation(glm::angleAxis(angle, glm::vec3(0, 0, 1)));
}

void WorldTrackerWithOffscreen::OnTrackingTransformLost() {
    if (DestroyOnTrackingTransformLost) QZUIWorldTracker::OnTrackingTransformLost();
}

}  // namespace grindle
