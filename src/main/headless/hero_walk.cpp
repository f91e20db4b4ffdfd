/*
 * Looks for a path anew in each call and sends one control towards its first point that is not yet
 * reached, so callers repeat the call while the hero moves.
 */
#include "main/headless/hero_walk.h"

#include <vector>

#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/io/world_io.h"
#include "simulation/level/pathfinding/world_path_finder.h"

namespace grindle {

void WalkTo(GameWorld& world, const Entity& hero, FVector goal) {
    std::vector<FVector> path;
    world.Pathfinder->FindPath(hero.Position(), goal, path);
    for (const FVector point : path) {
        // Without this, a point he already stands on could be his target.
        if (point.InRange(hero.Position(), FixedNumber::One)) continue;
        return world.IO->UserHeroControl(hero.Position(), point, WeaponTypeAssignment::None,
                                         FVector());
    }
}

}  // namespace grindle
