#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <random>

#include "foundation/core/live.h"
#include "foundation/signals/connection.h"

namespace grindle {

class CastData;
class Entity;
class FrameTime;
struct ScreenShakeTypeTemplate;

// Shakes the camera when the entity that it follows casts something heavy, or is told to shake.
class ScreenShake : public Live {
  public:
    explicit ScreenShake(const FrameTime& time) : time_(time) {}

    void Follow(Entity* entity);
    // A new shake takes the place of a running one.
    void Begin(const ScreenShakeTypeTemplate& kind);
    glm::vec3 Offset();

  private:
    void OnProducedAbility(CastData& cast);
    glm::vec2 AnyDirection();

    const FrameTime& time_;
    Connection told_;
    Connection cast_;
    const ScreenShakeTypeTemplate* kind_ = nullptr;
    double start_ = 0;
    glm::vec2 heading_{0};
    glm::vec2 current_{0};
    std::minstd_rand random_{std::random_device{}()};
};

}  // namespace grindle
