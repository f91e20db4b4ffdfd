/*
 * Carries an entity over obstacles in a straight flight to a free point beyond them. A jump starts
 * either from Tick, when the carrier was colliding, or from PreventsFall; both go through
 * TryStart, which looks for a landing point and hands it to StartTo. While target_ is set the
 * flight is on, with collisions and walking speed locked, and TickFlight moves the carrier until
 * he lands or gets no closer. Stop clears the target and both locks together, so they must not be
 * released on their own.
 */
#include "simulation/effects/parkour_movement_effect.h"

#include "config/gameplay/abilities.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/world_ability_outputs.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity_position.h"
#include "simulation/level/pathfinding/world_path_finder.h"
#include "simulation/level/world_layout.h"
#include "simulation/spatial/physics_layers.h"
#include "simulation/spatial/physics_world.h"

namespace grindle {

void ParkourMovementEffect::SetParent(EffectGroup& group) {
    AbstractEntityEffect::SetParent(group);
    EntityPosition& positioning = *entity->Positioning;
    // An entity that walks into pits jumps instead of falling.
    if (!positioning.ChecksForFallWhenWalking()) positioning.FallGuards.push_back(this);
}

void ParkourMovementEffect::End() {
    Stop();
    // The list holds a bare pointer to this effect, so it has to go before the effect does.
    // Nothing is erased if SetParent never added it.
    std::erase(entity->Positioning->FallGuards, this);
}

void ParkourMovementEffect::Tick() {
    // Flight comes first, so the delay set at take-off does not run down until the carrier is back
    // on the ground. Jumps that start through PreventsFall do not wait for it.
    if (IsActive()) {
        TickFlight();
    } else if (secondsUntilNextJump_ > 0) {
        secondsUntilNextJump_ -= World->TickDeltaTime();
    } else if (entity->Positioning->WasColliding()) {
        TryStart(true);
    }
}

bool ParkourMovementEffect::TryStart(bool onlyIfBlocked) {
    const bool aiming = entity->Abilities->ActiveAimingWeapon() != WeaponTypeAssignment::None;
    if (aiming && !settings.canActivateWhilstAiming) return false;
    const FVector from = entity->Position();
    const FVector way = entity->TargetPosition() - from;
    // So close to the target position there is no useful direction to jump in.
    if (way.SqrMagnitude() < FixedNumber::FromTwoDecimal(10)) return false;
    const FVector direction = way.Normalized();
    // A collision alone is not enough: something must also block the body within 2 units towards
    // the target. For a fall this test is left out, as a pit need not block anything.
    if (onlyIfBlocked && !FindFuturePotentialJumpPoint(from, direction, FixedNumber::Two)) {
        return false;
    }
    const std::optional<FVector> target = FindJumpEndPoint(from, direction);
    if (target) StartTo(*target);
    return target.has_value();
}

std::optional<FVector> ParkourMovementEffect::FindFuturePotentialJumpPoint(
    FVector from, FVector direction, FixedNumber maxDistance) const {
    const CircleShape* body = entity->Positioning->PhysicalBody();
    if (!body) return {};
    const auto moved = body->GetMovePosition(from, direction * maxDistance,
                                             PhysicsUtils::WalkableCollisionMask, false);
    return moved.collided ? std::optional(moved.position) : std::nullopt;
}

std::optional<FVector> ParkourMovementEffect::FindJumpEndPoint(FVector from,
                                                               FVector direction) const {
    constexpr int kFarthest = 50;
    const FixedNumber max = GetModified(settings.maxDistance);
    // Tries whole units from the nearest outwards, so a max distance of 6 tests 2, 3, 4 and 5. The
    // jump ends at the first free point and is no longer than needed.
    for (int distance = 2; distance < kFarthest && FixedNumber::FromInt(distance) < max;
         ++distance) {
        const FVector point = from + direction * distance;
        if (!World->Pathfinder->IsPositionFree(point)) continue;
        const FixedNumber radius = entity->Positioning->PhysicalRadius();
        // Reaches one unit past the point, as the landing may be moved on by the body's radius.
        const RayCast ray(from, direction, FixedNumber::FromInt(distance + 1), radius);
        RayCastResult result;
        constexpr int kTooHigh =
            BitMaskUtils::GetMask(PhysicsLayer::HighWall, PhysicsLayer::ImpassableWall);
        // Areas of other teams are closed to a hero, and with a flag also his own.
        const int closedAreas =
            entity->Positioning->WalkCollisionMask() &
            (PhysicsUtils::AllTeamAreasCollisionMask | PhysicsUtils::TeamOnlyAreaMask);
        // Gives up instead of trying further points, because each longer ray along this line would
        // meet the same obstacle.
        if (World->Layout->TestRay(ray, result, kTooHigh | closedAreas)) return {};
        // Landing a radius further on keeps the body clear of the edge just crossed, if there is
        // room.
        const FVector beyond = point + direction * radius;
        return World->Pathfinder->IsPositionFree(beyond) ? beyond : point;
    }
    return {};
}

void ParkourMovementEffect::StartTo(FVector target) {
    Stop();  // a flight may be on, when another effect checked for a fall
    target_ = target;
    collisionToken_ = entity->Positioning->PhysicalPassthroughLock.Lock();
    movementToken_ = entity->Positioning->SpeedModifiers.Multiply(FixedNumber::Zero);
    secondsUntilNextJump_ = GetModified(settings.delaySecBetweenJumps);
    Start.TryDispatch(settings, target, GetSpeed());
}

FixedNumber ParkourMovementEffect::GetSpeed() const {
    const FixedNumber speed = GetModified(settings.speed);
    // Falls back on the base value, since the modified speed is held at zero throughout the
    // flight.
    return speed > 0 ? speed : entity->Positioning->SpeedModifiers.BaseValue();
}

void ParkourMovementEffect::TickFlight() {
    EntityPosition& positioning = *entity->Positioning;
    // Makes the landing point the walking target as well, so the carrier does not head elsewhere
    // during or after the jump.
    positioning.TargetPosition = *target_;
    positioning.ViewPredictedTargetPosition.reset();
    const FixedNumber before = positioning.Position().GetDistance(*target_);
    positioning.MoveTowards(*target_, GetSpeed() * World->TickDeltaTime(), false);
    const FVector left = positioning.Position() - *target_;
    // Compares squares, so landing counts from less than half a unit away. A carrier who is 3 away
    // both before and after the move is stopped without the end output.
    if (left.SqrMagnitude() >= FixedNumber::Quarter) {
        // A jumper who is pushed off his way may meet what he cannot pass, and would hang there.
        if (left.Magnitude() >= before) Stop();
        return;
    }
    World->AbilityOutputs->DeployDirectOutput(settings.endOutput.Get(), settings.endOutputFrom,
                                              settings.endOutputTarget, *entity, EffectGiver(),
                                              entity, Modifiers());
    Stop();
}

void ParkourMovementEffect::Stop() {
    target_.reset();
    collisionToken_.Release();
    movementToken_.Release();
}

}  // namespace grindle
