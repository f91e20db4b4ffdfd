/*
 * Fills the collision world from the main scene's layout and picks out of it the places that game
 * modes use, then answers queries about spawning and collisions. SetParent does the extraction;
 * without a layout the places stay empty or null. Spawn points come from an override, from the
 * team's own points or from a random draw, in that order of choice.
 */
#include "simulation/level/world_layout.h"

#include <algorithm>

#include "config/gameplay/layout.h"
#include "config/gameplay/levels.h"
#include "simulation/core/game_world_utils.h"
#include "simulation/core/world.h"
#include "simulation/core/world_random.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_position.h"
#include "simulation/spatial/physics_layers.h"

namespace grindle {

void WorldLayout::SetParent(GameWorld& world) {
    AbstractWorldComponent::SetParent(world);
    randomForViews_.SetSeed(Setup->InitialSeed());
    if (const auto* layout = GameWorldUtils::GetLayout(Setup->Level.scene()))
        ExtractLayout(*layout);
}

void WorldLayout::ExtractLayout(const WorldLayoutTemplate& layout) {
    // Has to come first, because the lookups below search the collision world for shapes by their
    // ids.
    physicsWorld_.AddFromConfig(layout);
    const auto circles = [&](const auto& uids) {
        return physicsWorld_.FindShapesFromIds<CircleShape>(uids);
    };
    spawnPoints_ = SpawnPoints(layout, physicsWorld_);
    PowerUpSpawns = circles(layout.powerUps);
    ControlZones = circles(layout.controlZones);
    TeamAreas = physicsWorld_.FindShapesFromIds<Shape>(layout.teamAreas);
    TugOfWarPath = physicsWorld_.FindShapeFromId<LineShape>(layout.tugOfWarPath);
    RoundEndPosePosition = physicsWorld_.FindShapeFromId<CircleShape>(layout.roundEndPosePosition);
    // The template holds hundredths: 150 becomes 1.5.
    PathFindingTileSize = FixedNumber::FromTwoDecimal(layout.pathFindingGridSize2dp);
}

// --- Spawning

CircleShape* WorldLayout::GetTeamSpawnPoint(int team, bool isSpawningNow) {
    if (GetTeamSpawnPointOverrideHandle) {
        // A null from the override means no preference, and the usual rules apply.
        if (CircleShape* point = GetTeamSpawnPointOverrideHandle(team)) return point;
    }
    const bool anywhere = Setup->Ruleset.numTeams < 1 || Setup->Ruleset.spawnAtRandomPoint;
    // Team numbers below 1 use the points of team 1.
    if (!anywhere) return spawnPoints_.GetNext(std::max(team, 1), isSpawningNow);
    // Only a real spawn draws from the match's random numbers. A mere question uses
    // randomForViews_, since an extra draw from World->Random would change what the match draws
    // next.
    if (isSpawningNow) return spawnPoints_.TakeRandom(*World->Random);
    const auto& all = spawnPoints_.All();
    if (all.empty()) return nullptr;
    const int drawn = randomForViews_.Range(0, static_cast<int>(all.size()));
    return all[static_cast<size_t>(std::max(0, drawn))];
}

CircleShape* WorldLayout::GetMainTeamSpawnPoint(int team) const {
    if (GetTeamSpawnPointOverrideHandle) {
        if (CircleShape* point = GetTeamSpawnPointOverrideHandle(team)) return point;
    }
    // Ignores the ruleset, so the answer is the team's first point even when heroes spawn at
    // random ones.
    return spawnPoints_.GetFirst(std::max(team, 1));
}

// --- Queries

bool WorldLayout::TestFall(FVector position, FixedNumber radius) const {
    return Test(position, radius, PhysicsUtils::FallCollisionMask);
}

bool WorldLayout::TestRay(const RayCast& ray, RayCastResult& result, int mask,
                          const Entity* ignore) const {
    // An empty mask can hit nothing, so the result is left as the caller passed it.
    if (mask == 0) return false;
    return physicsWorld_.TestCircleRay(ray, result, mask,
                                       ignore ? ignore->Positioning->PhysicalBody() : nullptr);
}

}  // namespace grindle
