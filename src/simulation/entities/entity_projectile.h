#pragma once

#include "config/gameplay/entities.h"
#include "simulation/combat/cast_data.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_component.h"

namespace grindle {

class EntityProjectile;

// Something on an entity that swallows projectiles before they hit.
class IEntityProjectileAbsorber {
  public:
    virtual ~IEntityProjectileAbsorber() = default;
    virtual bool OnProjectileHitAlongPath(EntityProjectile& projectile) = 0;
};

// The flight of a projectile. Its entity walks to the target point like any other; this counts how
// far it came, hits whom it passes, and decides when it is over.
class EntityProjectile : public AbstractEntityComponent {
  public:
    const char* Name() const override { return "EntityProjectile"; }
    using AbstractEntityComponent::SetParent;
    void SetParent(Entity& parent) override;
    void Tick() override;
    void Retire() override;

    const ProjectileEntityTemplate& ProjTemplate() const { return *entity->ProjectileTemplate; }
    FVector SpawnedPosition() const { return spawnedPosition_; }
    // The time of the flight, for views that draw an arc.
    FixedNumber TimeSpent() const { return timeSpent_; }
    FixedNumber DistanceTravelled() const { return distanceTravelled_; }
    FixedNumber EstTimeTotal() const { return estTimeTotal_; }
    FixedNumber EstDistance() const { return estDistance_; }

  private:
    FVector FindTargetPoint() const;
    void StopAtWalls();
    void HitAlongPath();
    bool MayHit(const Entity& other) const;
    bool HasHitAll() const;
    bool HasReached() const;
    void Reached();

    Ref<Entity> producer_;
    Ref<Entity> target_;
    FixedNumber alongPathRadius_;
    FixedNumber alongPathMaxHit_;  // 0: all
    FixedNumber travelRange_;
    FixedNumber lifeSecs_;
    FVector spawnedPosition_;
    FVector lastPosition_;
    bool isAtWall_ = false;
    FixedNumber timeSpent_;
    FixedNumber distanceTravelled_;
    FixedNumber estTimeTotal_;
    FixedNumber estDistance_;
    List<int> hitUids_;
};

}  // namespace grindle
