#include "engine/objects/transform.h"

namespace grindle {

namespace {

// A point that is squeezed flat in a direction has no way back along it: it stays in the middle.
glm::vec3 Unscale(glm::vec3 value, glm::vec3 scale) {
    for (int i = 0; i < 3; ++i) value[i] = scale[i] == 0 ? 0 : value[i] / scale[i];
    return value;
}

}  // namespace

glm::mat4 Pose::Matrix() const {
    const glm::mat3 turn = glm::mat3_cast(rotation);
    return {glm::vec4(turn[0] * scale.x, 0), glm::vec4(turn[1] * scale.y, 0),
            glm::vec4(turn[2] * scale.z, 0), glm::vec4(position, 1)};
}

void Transform::SetLocal(const Pose& pose) {
    local_ = pose;
    changed_ = true;
}

void Transform::SetLocalPosition(glm::vec3 position) {
    local_.position = position;
    changed_ = true;
}

void Transform::SetLocalRotation(const glm::quat& rotation) {
    local_.rotation = rotation;
    changed_ = true;
}

void Transform::SetLocalScale(glm::vec3 scale) {
    local_.scale = scale;
    changed_ = true;
}

glm::quat Transform::Rotation() const {
    return parent_ ? parent_->Rotation() * local_.rotation : local_.rotation;
}

glm::vec3 Transform::Scale() const {
    return parent_ ? parent_->Scale() * local_.scale : local_.scale;
}

void Transform::SetPosition(glm::vec3 position) {
    SetLocalPosition(parent_ ? parent_->PointToLocal(position) : position);
}

void Transform::SetRotation(const glm::quat& rotation) {
    // Rotations are kept at unit length, lest an object that changes parents often loses its shape.
    SetLocalRotation(
        glm::normalize(parent_ ? glm::inverse(parent_->Rotation()) * rotation : rotation));
}

void Transform::SetPose(glm::vec3 position, const glm::quat& rotation) {
    SetPosition(position);
    SetRotation(rotation);
}

const glm::mat4& Transform::Matrix() const {
    const glm::mat4* parent = parent_ ? &parent_->Matrix() : nullptr;
    if (changed_ || (parent && parentVersion_ != parent_->version_)) {
        matrix_ = parent ? *parent * local_.Matrix() : local_.Matrix();
        parentVersion_ = parent ? parent_->version_ : 0;
        changed_ = false;
        ++version_;
    }
    return matrix_;
}

glm::vec3 Transform::PointToWorld(glm::vec3 point) const {
    return glm::vec3(Matrix() * glm::vec4(point, 1));
}

glm::vec3 Transform::PointToLocal(glm::vec3 point) const {
    if (parent_) point = parent_->PointToLocal(point);
    return Unscale(glm::inverse(local_.rotation) * (point - local_.position), local_.scale);
}

void Transform::SetParent(const Transform* parent, bool keepWorldPose) {
    const Pose world{Position(), Rotation(), Scale()};
    parent_ = parent;
    changed_ = true;
    if (!keepWorldPose) return;
    SetPose(world.position, world.rotation);
    SetLocalScale(parent ? Unscale(world.scale, parent->Scale()) : world.scale);
}

}  // namespace grindle
