/*
 * Follows the end of another element every late update, by way of world coordinates, so the two
 * need not share a parent, and places its own only when that end has moved.
 */
#include "uikit/layouts/sibling_alignment_layout.h"

#include "engine/objects/scene_object.h"

namespace grindle {

void SiblingAlignmentLayout::OnLateUpdate() {
    auto* rect = Object().Get<UiRect>();
    const UiRect* parent = rect ? rect->Parent() : nullptr;
    if (!parent || !Left) return;
    const glm::vec3 end = parent->Object().transform.PointToLocal(Left->WorldCorners()[2]);
    const float start = end.x - parent->Area().min.x + static_cast<float>(LeftOffset);
    if (std::exchange(drawnStart_, start) == start) return;
    Placement placement = rect->GetPlacement();
    // Anchored to the parent's left edge, the offset is measured from there, as start is.
    placement.anchorMin.x = 0;
    placement.SetOffsetMin({start, 0});
    rect->Place(placement);
}

}  // namespace grindle
