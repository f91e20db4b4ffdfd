/*
 * Builds rotations from angles or directions, reads angles back, and steps between rotations.
 * Angles are degrees outside and radians within. ToEuler undoes the order of FromEuler, so the two
 * must change together.
 */
#include "engine/math/rotation.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/trigonometric.hpp>

namespace grindle {

namespace {

constexpr float kTiny = 1e-6f;

// An angle that is only a hair below a full turn is none at all.
float Positive(float degrees) {
    // Thus -30 becomes 330, while -0.00001 would become 359.99999 and is given as 0.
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
    // Here right.y and up.y are both nearly 0 and say nothing about lean, so the whole angle is
    // read from the x axis.
    if (std::abs(forward.y) > 0.99999f) {
        turn = std::atan2(-right.z, right.x);
        lean = 0;
    }
    const glm::vec3 degrees = glm::degrees(glm::vec3(nod, turn, lean));
    return {Positive(degrees.x), Positive(degrees.y), Positive(degrees.z)};
}

glm::quat LookRotation(glm::vec3 forward, glm::vec3 up) {
    if (glm::length(forward) < kTiny) return {1, 0, 0, 0};
    forward = glm::normalize(forward);
    glm::vec3 right = glm::cross(up, forward);
    // Looking straight up or down, x stays where it is.
    if (glm::length(right) < kTiny) right = {1, 0, 0};
    right = glm::normalize(right);
    return glm::quat_cast(glm::mat3(right, glm::cross(forward, right), forward));
}

glm::quat FromTo(glm::vec3 from, glm::vec3 to) {
    from = glm::normalize(from);
    to = glm::normalize(to);
    const float cosine = glm::dot(from, to);
    // Adding 1 to the cosine halves the angle once normalized: for directions at right angles, 1
    // and an axis of length 1 become 0.707 each, a turn of 90. Neither direction may be zero.
    if (cosine > -1 + kTiny) return glm::normalize(glm::quat(1 + cosine, glm::cross(from, to)));
    // Half a turn may go about any axis that stands upright on the direction.
    glm::vec3 axis = glm::cross(from, {0, 1, 0});
    if (glm::length(axis) < kTiny) axis = {1, 0, 0};
    return {0, glm::normalize(axis)};
}

glm::quat RotateTowards(const glm::quat& from, const glm::quat& to, float degrees) {
    // A quaternion and its negative are the same rotation, hence the absolute value. Rounding may
    // push it past 1, where acos gives no number.
    const float cosine = std::min(std::abs(glm::dot(from, to)), 1.0f);
    const float way = glm::degrees(2 * std::acos(cosine));
    return way <= degrees ? to : glm::slerp(from, to, degrees / way);
}

glm::vec3 ShortestWay(glm::vec3 from, glm::vec3 to) {
    // From 350 to 10 is -0.94 turns, rounded to -1, so the result is 370.
    const glm::vec3 turns = glm::round((to - from) / 360.0f);
    return to - turns * 360.0f;
}

}  // namespace grindle
