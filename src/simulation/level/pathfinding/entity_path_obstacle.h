#pragma once

#include "simulation/entities/entity_component.h"

namespace grindle {

struct Tile;

// Makes bots walk around the entity, wherever it moves.
class EntityPathObstacle : public AbstractEntityComponent {
  public:
    const char* Name() const override { return "EntityPathObstacle"; }
    void Tick() override;
    void OnRemoved() override { Block(nullptr); }

  private:
    void Block(Tile* tile);
    Tile* blocked_ = nullptr;
};

}  // namespace grindle
