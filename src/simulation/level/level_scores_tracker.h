#pragma once

#include "simulation/core/component.h"

namespace grindle {

class Entity;
class WorldPlayer;

// Gives the opponents their points for each hero that dies.
class LevelScoresTracker : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "LevelScoresTracker"; }
    using AbstractWorldComponent::SetParent;
    void SetParent(GameWorld& world) override;
    void Disable();  // another component counts kills

  private:
    void OnEntityDied(Entity& entity);
    void OnPlayerRevived(WorldPlayer& player);
};

}  // namespace grindle
