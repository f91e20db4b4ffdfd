/*
 * Turns a camera's pose and lens into the numbers that carry points to the screen and back. The
 * constructor strips the scale from the pose, then derives half_ from lens and screen and toClip_
 * from all three; the other methods only read them. With perspective, offsets across the view grow
 * with the distance ahead, which is the spread in the code; without it the spread stays 1.
 * FromScreen and ToScreen undo each other.
 */
#include "engine/render/view/view.h"

#include <cmath>
#include <glm/ext/matrix_clip_space.hpp>
#include <glm/geometric.hpp>
#include <glm/matrix.hpp>
#include <glm/trigonometric.hpp>

namespace grindle {

std::optional<glm::vec3> Ray::Hit(glm::vec3 planePoint, glm::vec3 planeNormal) const {
    const float towards = glm::dot(direction, planeNormal);
    // A ray along the plane has no single point to hit, and the division below would blow up.
    if (std::abs(towards) < 1e-6f) return std::nullopt;
    const float distance = glm::dot(planePoint - origin, planeNormal) / towards;
    if (distance < 0) return std::nullopt;
    return origin + direction * distance;
}

View::View(const glm::mat4& pose, const Lens& lens, glm::vec2 screen)
    : pose_(pose), screen_(screen), lens_(lens) {
    for (int axis = 0; axis < 3; ++axis) {  // a camera has no size of its own
        pose_[axis] = glm::vec4(glm::normalize(glm::vec3(pose_[axis])), 0);
    }
    // 60 degrees give tan 30 = 0.577 at distance 1; a lens height of 10 gives 5 at any distance.
    half_.y = lens.height > 0 ? lens.height / 2 : std::tan(glm::radians(lens.fieldOfView) / 2);
    half_.x = half_.y * screen.x / screen.y;
    // The frustum is measured at the near plane, so the halves at distance 1 are multiplied by
    // near.
    const glm::mat4 projection =
        lens.height > 0
            ? glm::orthoLH_NO(-half_.x, half_.x, -half_.y, half_.y, lens.near, lens.far)
            : glm::frustumLH_NO(-half_.x * lens.near, half_.x * lens.near, -half_.y * lens.near,
                                half_.y * lens.near, lens.near, lens.far);
    toClip_ = projection * glm::inverse(pose_);
}

float View::Distance(glm::vec3 point) const {
    return glm::dot(point - Eye(), Forward());
}

glm::vec3 View::FromScreen(glm::vec3 at) const {
    const glm::vec2 seen = (glm::vec2(at) / screen_ * 2.0f - 1.0f) * half_;
    const float spread = lens_.height > 0 ? 1 : at.z;
    return Eye() + (Right() * seen.x + Up() * seen.y) * spread + Forward() * at.z;
}

Ray View::ThroughScreen(glm::vec2 pixel) const {
    // With perspective the spread at distance 0 is 0, so each ray starts in the eye; without it
    // the rays start side by side and run parallel.
    const glm::vec3 origin = FromScreen({pixel, 0});
    return {origin, glm::normalize(FromScreen({pixel, 1}) - origin)};
}

glm::vec3 View::ToScreen(glm::vec3 point) const {
    const glm::vec3 away = point - Eye();
    const float distance = glm::dot(away, Forward());
    const float spread = lens_.height > 0 ? 1 : distance;
    const glm::vec2 seen = glm::vec2(glm::dot(away, Right()), glm::dot(away, Up())) / half_;
    return {(seen / (spread == 0 ? 1e-6f : spread) + 1.0f) * 0.5f * screen_, distance};
}

float View::PixelsPerUnit(glm::vec3 point) const {
    // Points closer than near, or behind the camera, count as near, which keeps the result finite
    // and positive.
    const float spread = lens_.height > 0 ? 1 : std::max(Distance(point), lens_.near);
    return screen_.y / (2 * half_.y * spread);
}

bool View::Sees(glm::vec3 centre, float radius) const {
    const glm::vec3 away = centre - Eye();
    const float distance = glm::dot(away, Forward());
    if (distance < lens_.near - radius || distance > lens_.far + radius) return false;
    const float spread = lens_.height > 0 ? 1 : distance;
    // The sides lean outwards, so a sphere reaches farther into them than its radius.
    const glm::vec2 lean = lens_.height > 0 ? glm::vec2(1) : glm::sqrt(1.0f + half_ * half_);
    // Where half_ is 1 the side leans 45 degrees, and a sphere of radius 1 reaches 1.41 across it.
    return std::abs(glm::dot(away, Right())) <= half_.x * spread + radius * lean.x &&
           std::abs(glm::dot(away, Up())) <= half_.y * spread + radius * lean.y;
}

glm::mat4 View::Facing(glm::vec3 point) const {
    glm::mat4 space = pose_;
    space[3] = glm::vec4(point, 1);
    return space;
}

glm::mat4 View::FacingAlong(glm::vec3 from, glm::vec3 direction) const {
    // With perspective the sight line differs from point to point, so it is taken from the eye;
    // across stands square to it and to the line, so a flat strip shows its broad side.
    const glm::vec3 sight = lens_.height > 0 ? Forward() : from - Eye();
    const glm::vec3 along = glm::normalize(direction);
    glm::vec3 across = glm::cross(sight, along);
    const float size = glm::length(across);
    across = size > 1e-6f ? across / size : Up();  // a line that is seen from its end
    return {glm::vec4(along, 0), glm::vec4(across, 0), glm::vec4(glm::cross(along, across), 0),
            glm::vec4(from, 1)};
}

}  // namespace grindle
