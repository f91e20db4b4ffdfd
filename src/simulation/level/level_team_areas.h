#pragma once

#include "simulation/core/component.h"

namespace grindle {

class Entity;

// Keeps enemies out of a team's area, and gives the team's heroes an effect there and when they
// spawn.
class LevelTeamAreas : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "LevelTeamAreas"; }
    using AbstractWorldComponent::SetParent;
    void SetParent(GameWorld& world) override;
    void Tick() override;

  private:
    void OnEntityAdded(Entity& entity);
    void AddOrRefreshEffect(Entity& entity);
};

}  // namespace grindle
