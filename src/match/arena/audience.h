#pragma once

#include <memory>

#include "engine/objects/component.h"
#include "engine/render/material/material.h"

namespace grindle {

class ArenaLook;
struct ArenaPlan;

// Rows of people who watch from outside the walls. They hop while they are drawn, so they cost
// hardly anything.
class Audience : public Component {
  public:
    // Where the look wants seats, but for the places of what is there already.
    void TakeSeats(const ArenaPlan& plan, const ArenaLook& look);

    // For a moment, from 0 to 1.
    void Cheer(float strength);
    // From now on.
    void Celebrate() { least_ = 1; }

    void OnUpdate() override;

  private:
    std::shared_ptr<Material> material_ = std::make_shared<Material>();
    float least_ = 0;
};

}  // namespace grindle
