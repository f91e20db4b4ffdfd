/*
 * Draws a pie on the floor before its object that widens and fades within 0.22 seconds. Show
 * starts the countdown afresh, OnUpdate runs it down, and Draw works out size and opacity from
 * what is left.
 */
#include "match/views/swing_mark.h"

#include <algorithm>
#include <cmath>
#include <glm/trigonometric.hpp>

#include "engine/frame/engine.h"
#include "engine/render/palette.h"

namespace grindle {
namespace {
constexpr float kSeconds = 0.22f;
}

void SwingMark::Show(float reach, float halfWidth, Colour colour) {
    reach_ = reach;
    halfWidth_ = halfWidth;
    colour_ = colour;
    left_ = kSeconds;
}

void SwingMark::OnUpdate() {
    left_ = std::max(0.0f, left_ - GetEngine().time.delta);
}

void SwingMark::Draw(DrawList& list) {
    if (left_ <= 0) return;
    const float part = left_ / kSeconds;
    const glm::vec3 forward = Object().transform.Forward();
    list.MarkFloor(Object().transform.Position());
    // As part falls from 1 to 0 the radius grows from 0.8 to 1.1 of the reach.
    list.marks.Pie({0, 0}, reach_ * (1.1f - 0.3f * part),
                   std::atan2(forward.x, forward.z) - glm::radians(halfWidth_),
                   glm::radians(halfWidth_ * 2),
                   {.colour = colour_.WithAlpha(0.35f * part),
                    .border = palette::kPaper.WithAlpha(part),
                    .borderWidth = 0.08f});
}

}  // namespace grindle
