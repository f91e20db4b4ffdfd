#pragma once

#include "simulation/core/component.h"

namespace grindle {

class Entity;

// Leaves a marker where a hero dies, at which team-mates can bring it back.
class LevelTeamRevivals : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "LevelTeamRevivals"; }
    using AbstractWorldComponent::SetParent;
    void SetParent(GameWorld& world) override;

  private:
    void OnEntityDied(Entity& died);
};

}  // namespace grindle
