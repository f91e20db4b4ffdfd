/*
 * Moves a content behind its viewport by changing its anchored position. Gap is the common rule,
 * telling how far the content is from where it may rest. Dragging gets harder against that gap,
 * the wheel closes it at once, and the late update closes it little by little. Dragging also
 * measures the speed with which the late update lets the content run on after the drag has ended.
 */
#include "engine/ui/controls/scroll_view.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>

#include "engine/frame/engine.h"

namespace grindle {

namespace {

constexpr float kWheelStep = 60;
constexpr float kRunOn = 0.135f;        // of the speed is left after a second
constexpr float kReturnSeconds = 0.1f;  // it takes about so long to come back from beyond an end
constexpr float kSlowest = 5;

}  // namespace

UiRect& ScrollView::Viewport() const {
    return viewport ? *viewport : *Object().Get<UiRect>();
}

Rect ScrollView::ContentArea() const {
    const Transform& view = Viewport().Object().transform;
    const auto corners = content->WorldCorners();
    // Two opposite corners are enough as long as the content is not turned against the viewport.
    return {glm::vec2(view.PointToLocal(corners[0])), glm::vec2(view.PointToLocal(corners[2]))};
}

glm::vec2 ScrollView::Gap() const {
    const Rect view = Viewport().Area();
    const Rect area = ContentArea();
    glm::vec2 gap(0);
    // A content smaller than the viewport lies at its left and its top, or in the middle.
    if (horizontal) {
        if (centered && area.Width() <= view.Width()) {
            gap.x = (view.min.x + view.max.x - area.min.x - area.max.x) / 2;
        } else if (area.min.x > view.min.x || area.Width() <= view.Width()) {
            gap.x = view.min.x - area.min.x;
        } else if (area.max.x < view.max.x) {
            // With a view from 0 to 100 and a content from -150 to 50, this is 50, which brings
            // the right edges together.
            gap.x = view.max.x - area.max.x;
        }
    }
    if (vertical) {
        if (centered && area.Height() <= view.Height()) {
            gap.y = (view.min.y + view.max.y - area.min.y - area.max.y) / 2;
        } else if (area.max.y < view.max.y || area.Height() <= view.Height()) {
            gap.y = view.max.y - area.max.y;
        } else if (area.min.y > view.min.y) {
            gap.y = view.min.y - area.min.y;
        }
    }
    return gap;
}

void ScrollView::Move(glm::vec2 by) {
    if (!horizontal) by.x = 0;
    if (!vertical) by.y = 0;
    if (by != glm::vec2(0)) content->SetAnchoredPosition(content->AnchoredPosition() + by);
}

glm::vec2 ScrollView::Position() const {
    const Rect view = Viewport().Area();
    const Rect area = ContentArea();
    const glm::vec2 hidden = area.Size() - view.Size();
    // A view from 0 to 100 and a content from -50 to 150 hide 100 units, 50 of them at the left:
    // 0.5.
    return {hidden.x > 0 ? (view.min.x - area.min.x) / hidden.x : 0,
            hidden.y > 0 ? (view.min.y - area.min.y) / hidden.y : 1};
}

void ScrollView::SetPosition(glm::vec2 position) {
    const glm::vec2 hidden = glm::max(ContentArea().Size() - Viewport().Size(), glm::vec2(0));
    StopMoving();
    // From 0.5 to 1 with 100 hidden units moves the content by -50: it goes left to show its right
    // end. Where all fits, hidden is 0 and nothing moves.
    Move((Position() - position) * hidden);
}

void ScrollView::OnDragBegin(const PointerEvent&) {
    dragged_ = true;
    StopMoving();
}

void ScrollView::OnDrag(const PointerEvent& event) {
    const Transform& view = Viewport().Object().transform;
    const glm::vec3 to = view.PointToLocal({event.position, 0});
    // Both ends are converted, so that the content follows the pointer at any scale of the canvas.
    const glm::vec3 from = view.PointToLocal({event.position - event.moved, 0});
    glm::vec2 by(to - from);
    // Beyond an end the content gives way reluctantly.
    const glm::vec2 gap = Gap();
    for (int axis = 0; axis < 2; ++axis) {
        // Opposite signs mean that the drag leads further away from rest. With a gap of a quarter
        // of the view, 1 / (1 + 1) * 0.5 lets a quarter of the movement through.
        if (gap[axis] * by[axis] < 0) {
            by[axis] *= 1 / (1 + 4 * std::abs(gap[axis]) / Viewport().Size()[axis]) * 0.5f;
        }
    }
    Move(by);
    // The lower limit keeps the division sound when no time has passed.
    const float seconds = std::max(GetEngine().time.realDelta, 0.001f);
    // Mixes new and old speeds, so one uneven frame does not decide the run-on.
    speed_ = glm::mix(speed_, by / seconds, 0.4f);
}

void ScrollView::OnDragEnd(const PointerEvent&) {
    dragged_ = false;
}

void ScrollView::OnDisable() {
    dragged_ = false;
    StopMoving();
}

void ScrollView::OnWheel(glm::vec2 turned) {
    StopMoving();
    // A view that does not scroll vertically uses the ordinary wheel to go sideways.
    Move(vertical ? glm::vec2(turned.x, -turned.y) * kWheelStep
                  : glm::vec2(turned.y, 0) * kWheelStep);
    Move(Gap());
}

void ScrollView::OnLateUpdate() {
    if (dragged_ || !content) return;
    const float seconds = GetEngine().time.realDelta;
    const glm::vec2 gap = Gap();
    for (int axis = 0; axis < 2; ++axis) {
        if (gap[axis] != 0) speed_[axis] = 0;
        speed_[axis] *= std::pow(kRunOn, seconds);
        // Slowing by a factor alone would never quite reach zero.
        if (std::abs(speed_[axis]) < kSlowest) speed_[axis] = 0;
    }
    const float back =
        std::abs(gap.x) + std::abs(gap.y) < 0.5f ? 1 : 1 - std::exp(-seconds * 3 / kReturnSeconds);
    Move(speed_ * seconds + gap * back);
}

}  // namespace grindle
