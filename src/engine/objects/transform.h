#pragma once

#include <cstdint>
#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec3.hpp>

namespace grindle {

struct Pose {
    glm::vec3 position{0};
    glm::quat rotation{1, 0, 0, 0};
    glm::vec3 scale{1};

    glm::mat4 Matrix() const;
};

// Where an object is: its pose in the space of its parent, and in the world. Space is left-handed
// with y up; an object looks along its z, and turned by 90 degrees about y it looks along x.
class Transform {
  public:
    const Pose& Local() const { return local_; }
    void SetLocal(const Pose& pose);
    void SetLocalPosition(glm::vec3 position);
    void SetLocalRotation(const glm::quat& rotation);
    void SetLocalScale(glm::vec3 scale);

    // The pose in the world.
    glm::vec3 Position() const { return glm::vec3(Matrix()[3]); }
    glm::quat Rotation() const;
    // The scale of all parents together; exact as long as none is turned and stretched at once.
    glm::vec3 Scale() const;
    void SetPosition(glm::vec3 position);
    void SetRotation(const glm::quat& rotation);
    void SetPose(glm::vec3 position, const glm::quat& rotation);

    glm::vec3 Right() const { return Rotation() * glm::vec3(1, 0, 0); }
    glm::vec3 Up() const { return Rotation() * glm::vec3(0, 1, 0); }
    glm::vec3 Forward() const { return Rotation() * glm::vec3(0, 0, 1); }

    // From this transform's space into the world, and back.
    const glm::mat4& Matrix() const;
    glm::vec3 PointToWorld(glm::vec3 point) const;
    glm::vec3 PointToLocal(glm::vec3 point) const;

    // Only objects call this, when they move to another parent.
    void SetParent(const Transform* parent, bool keepWorldPose);

  private:
    const Transform* parent_ = nullptr;
    Pose local_;
    // The matrix is made anew when this pose, or the parent's matrix, has changed since.
    mutable glm::mat4 matrix_{1};
    mutable uint32_t version_ = 0;
    mutable uint32_t parentVersion_ = 0;
    mutable bool changed_ = false;
};

}  // namespace grindle
