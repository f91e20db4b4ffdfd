#pragma once

#include <algorithm>
#include <cmath>
#include <glm/trigonometric.hpp>
#include <glm/vec2.hpp>

namespace grindle {

// The field of view for people side by side: tall windows show more above and below.
inline float WideView(float fieldOfView, glm::vec2 screen) {
    constexpr float kLeastAspect = 1.1f;
    const float more = std::max(1.0f, kLeastAspect * screen.y / screen.x);
    return glm::degrees(2 * std::atan(std::tan(glm::radians(fieldOfView) / 2) * more));
}

}  // namespace grindle
