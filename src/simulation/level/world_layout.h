#pragma once

#include <functional>
#include <vector>

#include "foundation/random/qz_random.h"
#include "simulation/core/component.h"
#include "simulation/spatial/physics_world.h"
#include "simulation/spatial/spawn_points.h"

namespace grindle {

class Entity;
class IEntityObjectiveInterest;
struct WorldLayoutTemplate;

// The arena: its collision world and the places that the game modes use.
class WorldLayout : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "WorldLayout"; }
    int Ordering() const override { return 1000; }
    using AbstractWorldComponent::SetParent;
    void SetParent(GameWorld& world) override;

    PhysicsWorld& PhysicalWorld() { return physicsWorld_; }
    const PhysicsWorld& PhysicalWorld() const { return physicsWorld_; }

    // These places are shapes of the collision world, fixed from the start.
    const SpawnPoints& TeamSpawnPoints() const { return spawnPoints_; }
    std::vector<Shape*> TeamAreas;  // that of team 1 first
    SpawnPoints::Circles PowerUpSpawns;
    SpawnPoints::Circles ControlZones;
    LineShape* TugOfWarPath = nullptr;
    CircleShape* RoundEndPosePosition = nullptr;
    FixedNumber PathFindingTileSize;
    // What bots may head for. Whoever puts it there takes it out; a zone does so when it goes.
    std::vector<IEntityObjectiveInterest*> ObjectiveInterests;

    // Where a hero of the team appears, or null when the arena has no place for it. Views that only
    // want to know do not change who comes next.
    CircleShape* GetTeamSpawnPoint(int team, bool isSpawningNow);
    CircleShape* GetMainTeamSpawnPoint(int team) const;
    std::function<CircleShape*(int team)> GetTeamSpawnPointOverrideHandle;

    bool Test(FVector position, FixedNumber radius, int mask) const {
        return physicsWorld_.TestCircle(position, radius, mask);
    }
    bool TestFall(FVector position, FixedNumber radius) const;
    bool TestRay(const RayCast& ray, RayCastResult& result, int mask,
                 const Entity* ignore = nullptr) const;

  private:
    void ExtractLayout(const WorldLayoutTemplate& layout);
    PhysicsWorld physicsWorld_;
    SpawnPoints spawnPoints_;
    QZRandom randomForViews_;
};

}  // namespace grindle
