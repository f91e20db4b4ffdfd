#pragma once

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

namespace grindle {

// Ways from one value to another.

// One step to a value, of at most that length; it ends exactly there.
inline float MoveTowards(float from, float to, float step) {
    return std::abs(to - from) <= step ? to : from + std::copysign(step, to - from);
}
template <int N>
glm::vec<N, float> MoveTowards(glm::vec<N, float> from, glm::vec<N, float> to, float step) {
    const float distance = glm::distance(from, to);
    return distance <= step ? to : from + (to - from) * (step / distance);
}

// The place of a value between two others, from 0 to 1.
inline float InverseLerp(float from, float to, float value) {
    return from == to ? 0 : std::clamp((value - from) / (to - from), 0.0f, 1.0f);
}

}  // namespace grindle
