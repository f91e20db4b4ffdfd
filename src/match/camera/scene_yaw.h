#pragma once

#include "simulation/core/world.h"
#include "simulation/level/world_layout.h"
#include "simulation/spatial/circle_shape.h"

namespace grindle {

// Everybody sees his own side from the side that the arena says.
inline float SceneYaw(const GameWorld& world, int team) {
    constexpr bool kSpawningNow = false;
    const CircleShape* spawn = world.Layout->GetTeamSpawnPoint(team, kSpawningNow);
    return spawn ? spawn->TriggerRotation.FloatValue() : 0;
}

}  // namespace grindle
