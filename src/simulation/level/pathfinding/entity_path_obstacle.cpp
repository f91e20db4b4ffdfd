/*
 * Counts the entity as a blocker on at most one tile: Tick moves the count along with it, and
 * removal passes null to give it back.
 */
#include "simulation/level/pathfinding/entity_path_obstacle.h"

#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/level/pathfinding/world_path_finder.h"

namespace grindle {

void EntityPathObstacle::Tick() {
    Block(World->Pathfinder->GetClampedTileFromWorld(entity->Position()));
}

void EntityPathObstacle::Block(Tile* tile) {
    if (tile == blocked_) return;
    if (blocked_) --blocked_->Blockers;
    blocked_ = tile;
    if (blocked_) ++blocked_->Blockers;
}

}  // namespace grindle
