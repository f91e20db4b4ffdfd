/*
 * Draws a slice of a circle on the floor that grows and fades for 0.22 seconds after Show.
 * OnUpdate counts the time down, and Draw adds nothing once it is used up.
 */
#include "worldview/views/swing_mark.h"

#include <algorithm>
#include <cmath>
#include <glm/trigonometric.hpp>

#include "engine/frame/engine.h"
#include "engine/render/palette.h"

namespace grindle {
namespace {
constexpr float kSeconds = 0.22f;
}

void SwingMark::Show(glm::vec3 direction, float reach, float width, Colour colour) {
    heading_ = std::atan2(direction.x, direction.z);
    reach_ = reach;
    width_ = glm::radians(width);
    colour_ = colour;
    left_ = kSeconds;
}

void SwingMark::OnUpdate() {
    left_ = std::max(0.0f, left_ - GetEngine().time.delta);
}

void SwingMark::Draw(DrawList& list) {
    if (left_ <= 0) return;
    // Falls from 1 to 0, so the radius grows from 0.8 to 1.1 times the reach while the colours
    // fade out.
    const float part = left_ / kSeconds;
    list.MarkAboveFloor(Object().transform.Position());
    list.marks.Pie({0, 0}, reach_ * (1.1f - 0.3f * part), heading_ - width_ / 2, width_,
                   {.colour = colour_.WithAlpha(0.35f * part),
                    .border = palette::kPaper.WithAlpha(part),
                    .borderWidth = 0.08f});
}

}  // namespace grindle
