#pragma once

#include "foundation/pools/block_store.h"
#include "foundation/routines/routine.h"
#include "simulation/core/component.h"

namespace grindle {

class Entity;

// Keeps power-ups lying in the arena, each at a random free place.
class LevelPowerUpSpawner : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "LevelPowerUpSpawner"; }
    using AbstractWorldComponent::SetParent;
    void SetParent(GameWorld& world) override;

    void PowerUpTouched(Entity& powerUp, Entity& hero);

  private:
    void SpawnIfRequired();
    Routine SpawnAfterDelay();

    int needToSpawn_ = 0;
    List<int> freePlaces_;  // in the order in which they became free
};

}  // namespace grindle
