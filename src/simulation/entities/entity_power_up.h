#pragma once

#include "simulation/entities/entity_component.h"

namespace grindle {

// Tells the level's spawner when a hero reaches a power-up.
class EntityPowerUp : public AbstractEntityComponent {
  public:
    const char* Name() const override { return "EntityPowerUp"; }
    void Tick() override;

    int SpawnedInIndex = -1;  // the place that the spawner put it at
};

}  // namespace grindle
