/*
 * Runs the flight of one projectile from the cast that spawned it to the abilities and outputs at
 * its end. Joining the world fixes the producer, the target and the limits; after that each tick
 * counts time and distance, looks for walls, hits whom it passes and then asks whether the flight
 * is over. The entity's positioning does the moving, and this code only sets its target or pulls
 * it back to a wall. The list of hit uids ties the steps together: it prevents second hits, counts
 * towards the limit and decides whether the flight failed.
 */
#include "simulation/entities/entity_projectile.h"

#include "config/gameplay/abilities.h"
#include "foundation/utils/lists.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/world_ability_outputs.h"
#include "simulation/combat/world_ability_targeting.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_position.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/world_layout.h"

namespace grindle {

void EntityProjectile::SetParent(Entity&) {
    // The index picks this projectile's own target out of the cast's list, so both must be set
    // before the entity joins the world.
    if (!entity->ParentCastData || entity->ParentCastDataTarget < 0) {
        throw InvalidOperationError("ParentCastData is null for projectile " + ToString());
    }
    const CastData& cast = *entity->ParentCastData;
    producer_ = cast.Producer;
    target_ = cast.Targets[static_cast<size_t>(entity->ParentCastDataTarget)].Target;
    const auto modified = [&](const Box<ModifiableValue>& value) {
        // Worked out once at launch, so later changes to the producer's modifiers do not alter a
        // projectile in flight.
        return ValueModifierUtils::GetModified(value, producer_->Modifiers);
    };
    const ProjectileEntityTemplate& settings = ProjTemplate();
    // The template gives the full width; a width of 3 hits up to 1.5 to each side.
    alongPathRadius_ = modified(settings.alongPathWidth) / 2;
    alongPathMaxHit_ = modified(settings.alongPathMaxHit);
    travelRange_ = modified(settings.travelRange);
    lifeSecs_ = modified(settings.lifeSecs);

    // Must come before FindTargetPoint, which measures from spawnedPosition_. The first wall ray
    // starts at lastPosition_.
    spawnedPosition_ = lastPosition_ = entity->Position();
    const FVector point = FindTargetPoint();
    entity->SetTargetPosition(point);
    estDistance_ = (point - spawnedPosition_).Magnitude();
    // At least 0.01 seconds, so the estimate is not zero even when the target point is the spawn
    // point.
    estTimeTotal_ =
        FixedMath::Max(FixedNumber::FromTwoDecimal(1), estDistance_ / entity->Positioning->Speed());
}

FVector EntityProjectile::FindTargetPoint() const {
    const CastData& cast = *entity->ParentCastData;
    if (ProjTemplate().followTarget) return target_->Position();
    // Another entity as the target only gives the direction: with the target 4 away and a range of
    // 10, the point lies 10 away, beyond it. The producer as its own target stands for a shot at
    // no entity.
    if (target_ != producer_) {
        return spawnedPosition_ +
               (target_->Position() - spawnedPosition_).Normalized() * travelRange_;
    }
    if (cast.Ability && cast.Ability->aimingType == AimingType::Area) return cast.TargetPosition;
    // A shot at no entity flies on and on in its direction.
    return spawnedPosition_ + (cast.TargetPosition - spawnedPosition_) * 100;
}

void EntityProjectile::Retire() {
    producer_ = nullptr;
    target_ = nullptr;
}

void EntityProjectile::Tick() {
    if (ProjTemplate().followTarget) entity->SetTargetPosition(target_->Position());
    timeSpent_ += World->TickDeltaTime();
    // Counted from speed and time, not from the way really covered, so a projectile that is held
    // up uses up its range too.
    distanceTravelled_ += entity->Positioning->Speed() * World->TickDeltaTime();
    // Walls come before hits, because a pull back to the wall must happen before reach is
    // measured; otherwise entities behind it could be hit. The end is tested last, so this frame's
    // hits count.
    if (ProjTemplate().endOnPhysicalCollision) StopAtWalls();
    if (ProjTemplate().alongPathOutput && alongPathRadius_ > 0) HitAlongPath();
    if (HasReached()) Reached();
}

// A projectile without a body passes whom it meets, but not the walls that its class names, however
// far it flies in a frame.
void EntityProjectile::StopAtWalls() {
    EntityPosition& positioning = *entity->Positioning;
    // With a body, the step has already collided and the flag is enough. Without one, a ray over
    // the whole step since the last tick finds the wall.
    isAtWall_ = positioning.WasColliding();
    if (positioning.PhysicalBody()) return;
    const RayCast step(lastPosition_, entity->Position() - lastPosition_, FixedNumber::Zero);
    RayCastResult wall;
    isAtWall_ = World->Layout->TestRay(step, wall, positioning.WalkCollisionMask());
    if (isAtWall_) entity->SetPosition(wall.GetPoint(step));
    lastPosition_ = entity->Position();
}

bool EntityProjectile::HasHitAll() const {
    // A limit of 2 is met by the second hit, one of 2.5 by the third.
    return alongPathMaxHit_ > 0 &&
           FixedNumber::FromInt(static_cast<int>(hitUids_.size())) >= alongPathMaxHit_;
}

bool EntityProjectile::MayHit(const Entity& other) const {
    // The uid check matters because an entity can stay in reach for several frames, yet is to be
    // hit once a flight.
    return &other != entity && &other != producer_.Get() &&
           WorldAbilityTargeting::TargetTypeMatches(ProjTemplate().alongPathTargets, *producer_,
                                                    other) &&
           entity->Positioning->InRangeFromOuter(other, alongPathRadius_) &&
           !Contains(hitUids_, other.Uid);
}

void EntityProjectile::HitAlongPath() {
    if (HasHitAll()) return;
    World->Entities->ForEachTargetable([&](Entity& other) {
        if (!MayHit(other)) return true;
        const bool absorbed = other.Effects->ProjectileAbsorbers.Ask(
            [&](IEntityProjectileAbsorber& by) { return by.OnProjectileHitAlongPath(*this); });
        // An absorbed projectile records no hit and is marked for removal, which makes Reached
        // skip the end abilities and the fail output.
        if (absorbed) {
            entity->MarkForRemoval();
            return false;
        }
        hitUids_.push_back(other.Uid);
        World->AbilityOutputs->DeployDirectOutput(
            ProjTemplate().alongPathOutput.Get(), ProjTemplate().alongPathFrom,
            AbilityOutputTarget::Other, *entity, producer_, &other, nullptr);
        // Returning false ends the loop, so the limit also holds among entities met in the same
        // frame.
        return !HasHitAll();
    });
}

bool EntityProjectile::HasReached() const {
    const EntityPosition& positioning = *entity->Positioning;
    // A range or life of 0 sets no limit.
    if (HasHitAll() || (travelRange_ > 0 && distanceTravelled_ >= travelRange_) ||
        (lifeSecs_ > 0 && timeSpent_ >= lifeSecs_)) {
        return true;
    }
    if (ProjTemplate().endAtTarget &&
        entity->Position().InRange(positioning.TargetPosition, WorldSetup::ObjectReachDistance)) {
        return true;
    }
    return isAtWall_;
}

void EntityProjectile::Reached() {
    if (entity->NeedsRemoving) return;  // absorbed
    const ProjectileEntityTemplate& settings = ProjTemplate();
    const Ref<ValueModifiers> modifiers = entity->ParentCastData->Modifiers;
    const auto cast = [&](const AbilityTemplate* ability, FVector at) {
        if (ability) entity->Abilities->Cast(*ability, at, entity->Parent(), modifiers);
    };
    // The list covers the whole flight, so one hit early on is enough to prevent the fail output.
    // A projectile without an along-path output hits nobody and comes through here as well.
    if (hitUids_.empty()) {
        World->AbilityOutputs->DeployDirectOutput(
            settings.alongPathFailOutput.Get(), AbilityOutputTarget::Self,
            AbilityOutputTarget::OriginalCaster, *entity, producer_, nullptr, nullptr);
        cast(settings.alongPathFailAbility(), entity->Position());
    }
    // Cast at the target position, which a projectile stopped by a wall or a limit may not have
    // reached; the fail ability above uses the place where it is.
    cast(settings.abilityAtEnd(), entity->TargetPosition());
    entity->MarkForRemoval();
}

}  // namespace grindle
