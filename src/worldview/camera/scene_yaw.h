#pragma once

#include "simulation/core/world.h"
#include "simulation/level/world_layout.h"
#include "simulation/spatial/circle_shape.h"

namespace grindle {

// The direction in which a team looks at the arena: the one that its spawn point names.
inline float SceneYaw(const GameWorld& world, int team) {
    constexpr bool kSpawningNow = false;
    const CircleShape* spawn = world.Layout->GetTeamSpawnPoint(team, kSpawningNow);
    return spawn ? spawn->TriggerRotation.FloatValue() : 0;
}

}  // namespace grindle
