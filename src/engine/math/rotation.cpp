#include "engine/math/rotation.h"

#include <cmath>
#include <glm/common.hpp>
#include <glm/trigonometric.hpp>

namespace grindle {

namespace {

// A hair below a full turn must not read as one.
float Positive(float degrees) {
    const float positive = degrees < 0 ? degrees + 360 : degrees;
    return positive >= 359.9999f ? 0 : positive;
}

}  // namespace

glm::quat FromEuler(glm::vec3 degrees) {
    const glm::vec3 half = glm::radians(degrees) * 0.5f;
    const glm::quat nod(std::cos(half.x), std::sin(half.x), 0, 0);
    const glm::quat turn(std::cos(half.y), 0, std::sin(half.y), 0);
    const glm::quat lean(std::cos(half.z), 0, 0, std::sin(half.z));
    return turn * nod * lean;
}

glm::vec3 ToEuler(const glm::quat& rotation) {
    const glm::mat3 axes = glm::mat3_cast(rotation);
    const glm::vec3 right = axes[0], up = axes[1], forward = axes[2];
    const float nod = std::atan2(-forward.y, std::hypot(forward.x, forward.z));
    float turn = std::atan2(forward.x, forward.z);
    float lean = std::atan2(right.y, up.y);
    if (std::abs(forward.y) > 0.99999f) {
        turn = std::atan2(-right.z, right.x);
        lean = 0;
    }
    const glm::vec3 degrees = glm::degrees(glm::vec3(nod, turn, lean));
    return {Positive(degrees.x), Positive(degrees.y), Positive(degrees.z)};
}

glm::vec3 ShortestWay(glm::vec3 from, glm::vec3 to) {
    const glm::vec3 turns = glm::round((to - from) / 360.0f);
    return to - turns * 360.0f;
}

}  // namespace grindle
