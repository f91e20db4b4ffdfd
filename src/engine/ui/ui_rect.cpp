/*
 * Turns placements into local positions and sizes and carries changes down to the children. The
 * setters change a copy of the placement and go through Place, or straight to Move when only the
 * position differs. Move writes the transform, updates placed children and reports a new size to
 * the layout and listeners. Once an element is placed, its anchored position is read back from the
 * transform, relative to origin_.
 */
#include "engine/ui/ui_rect.h"

#include <utility>

#include "engine/frame/engine.h"

namespace grindle {

UiRect* UiRect::Parent() const {
    const SceneObject* parent = Object().Parent();
    return parent ? parent->Get<UiRect>() : nullptr;
}

glm::vec2 UiRect::AnchoredPosition() const {
    return glm::vec2(Object().transform.Local().position) - origin_;
}

glm::vec3 UiRect::AnchoredPosition3D() const {
    return Object().transform.Local().position - glm::vec3(origin_, 0);
}

Placement UiRect::GetPlacement() const {
    Placement placement = placement_;
    // The transform of a copy that is still to be created stands where the original did.
    if (placed_) placement.anchoredPosition = AnchoredPosition();
    return placement;
}

void UiRect::Place(const Placement& placement) {
    // Compared before placement_ is overwritten.
    const bool otherPivot = placement.pivot != placement_.pivot;
    placement_ = placement;
    Move(placement.anchoredPosition, otherPivot);
}

void UiRect::Move(glm::vec2 anchoredPosition, bool otherPivot) {
    UiRect* parent = Parent();
    if (parent != parent_.Get()) parent_ = parent;
    placed_ = true;
    const Rect room = parent ? parent->Area() : Rect{};
    Transform& transform = Object().transform;
    // The anchor point in the parent's own coordinates: for an area from (-100, -50) with a size
    // of (200, 100) and anchors at 0.5, this is (0, 0).
    origin_ = room.min + placement_.AnchorPoint(room.Size());
    // Remembered so that OnMoved can tell this position from one that was set elsewhere.
    movedTo_ = glm::vec3(origin_ + anchoredPosition, transform.Local().position.z);
    placement_.anchoredPosition = anchoredPosition;
    transform.SetLocalPosition(movedTo_);

    const glm::vec2 size = placement_.Size(room.Size());
    const bool resized = size != std::exchange(size_, size);
    // The children hang on the pivot, too.
    if (!resized && !otherPivot) return;
    // Children keep their anchored position, which is read against their old origin_ before their
    // own Move sets a new one. A mere change of position doesn't get here, as children's positions
    // are local.
    for (const SceneObject* child : Object().Children()) {
        UiRect* rect = child->Get<UiRect>();
        // A child that is still to be created finds its place then.
        if (rect && rect->placed_) rect->Move(rect->AnchoredPosition());
    }
    if (resized) TellResized();
}

void UiRect::TellResized() {
    Engine* engine = Object().GetEngine();
    if (!engine) return;
    engine->ui.layout.OnResized(*this);
    for (Component* component : Object().Components()) {
        if (auto* listener = dynamic_cast<RectListener*>(component)) listener->OnRectResized();
    }
}

void UiRect::OnMoved() {
    // Comes before Move, which replaces parent_: the parent that was left has to close the gap.
    if (UiRect* left = parent_.Get()) GetEngine().ui.layout.Request(*left);
    // An element that was to keep its pose in the world has been moved, and stays there.
    const glm::vec3 position = Object().transform.Local().position;
    const bool kept = position != movedTo_;
    const glm::vec2 anchored = AnchoredPosition();
    Move(anchored);
    // Move has kept the distance to the anchors, so this restores the position. With x at 30 and
    // origin_ going from 0 to 50, Move puts it at 80, and an anchored -20 brings it back to 30.
    if (kept) SetAnchoredPosition(glm::vec2(position) - origin_);
    TellChanged();
}

void UiRect::TellChanged() {
    GetEngine().ui.Restructure();
    GetEngine().ui.layout.Request(*this);
}

void UiRect::SetAnchoredPosition(glm::vec2 position) {
    Move(position);
}

void UiRect::SetAnchoredPosition3D(glm::vec3 position) {
    Transform& transform = Object().transform;
    // Depth goes first, since Move takes z from the transform.
    transform.SetLocalPosition({glm::vec2(transform.Local().position), position.z});
    Move(position);
}

void UiRect::SetAnchors(glm::vec2 min, glm::vec2 max) {
    Placement placement = GetPlacement();
    placement.anchorMin = min;
    placement.anchorMax = max;
    Place(placement);
}

void UiRect::SetSizeDelta(glm::vec2 size) {
    Placement placement = GetPlacement();
    placement.sizeDelta = size;
    Place(placement);
}

void UiRect::SetOffsets(glm::vec2 min, glm::vec2 max) {
    Placement placement = GetPlacement();
    placement.SetOffsetMin(min);
    placement.SetOffsetMax(max);
    Place(placement);
}

void UiRect::SetSize(int axis, float size) {
    Placement placement = GetPlacement();
    // Adding the difference works for any anchors: going from 150 to 200 turns a sizeDelta of 10
    // into 60.
    placement.sizeDelta[axis] += size - size_[axis];
    Place(placement);
}

void UiRect::SetSpan(int axis, float start, float size) {
    Placement placement = GetPlacement();
    // The axis serves as the coordinate: 0 is the left edge, 1 the top. Equal anchors make the
    // size independent of the parent. A start of 10 and a size of 40 with the pivot at 0.5 give 30
    // across, or -30 down from the top.
    placement.anchorMin[axis] = placement.anchorMax[axis] = static_cast<float>(axis);
    placement.sizeDelta[axis] = size;
    placement.anchoredPosition[axis] =
        axis == 0 ? start + placement.pivot.x * size : -start - (1 - placement.pivot.y) * size;
    Place(placement);
}

std::array<glm::vec3, 4> UiRect::WorldCorners() const {
    const Rect area = Area();
    const Transform& transform = Object().transform;
    // Goes around from the lower left by the upper left and upper right to the lower right.
    return {
        transform.PointToWorld({area.min, 0}), transform.PointToWorld({area.min.x, area.max.y, 0}),
        transform.PointToWorld({area.max, 0}), transform.PointToWorld({area.max.x, area.min.y, 0})};
}

}  // namespace grindle
