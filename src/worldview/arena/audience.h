#pragma once

#include <glm/gtc/quaternion.hpp>
#include <memory>

#include "engine/objects/component.h"
#include "engine/render/material/material.h"

namespace grindle {

class ArenaLook;
class Mesh;
struct ArenaPlan;

// Rows of people who watch from outside the walls. Only while they cheer do they hop: pictures
// in which nothing moves cost less.
class Audience : public Component {
  public:
    // Puts people where the look wants seats, but not where something stands already.
    void TakeSeats(const ArenaPlan& plan, const ArenaLook& look);

    // Lets people cheer for a moment, from 0 to 1: the stronger, the longer.
    void Cheer(float strength);

    void OnUpdate() override;

  private:
    void Place(const std::shared_ptr<const Mesh>& kind, glm::vec3 place, glm::quat turn);

    std::shared_ptr<Material> material_ = std::make_shared<Material>();
    float joy_ = 0;
};

}  // namespace grindle
