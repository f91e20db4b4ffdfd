/*
 * Moves the carrier by its own speed and heading in place of its ordinary movement, which is held
 * at zero until End. Each tick turns the heading towards the stick, takes a step along it, deals
 * with falls and collisions, and only then sets target, facing and the speed for the next tick. A
 * collision can end the whole effect group through EndWith, after an output has been deployed.
 */
#include "simulation/effects/steering_movement_effect.h"

#include "config/gameplay/abilities.h"
#include "simulation/combat/world_ability_outputs.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity_position.h"
#include "simulation/level/world_layout.h"

namespace grindle {

void SteeringMovementEffect::SetParent(EffectGroup& group) {
    AbstractEntityEffect::SetParent(group);
    EntityPosition& positioning = *entity->Positioning;
    // A factor of zero stops the ordinary movement while the token is held. Tick hands its own
    // step to MoveTowards instead.
    speedToken_ = positioning.SpeedModifiers.Multiply(FixedNumber::Zero);
    lerpToken_ = positioning.MidViewLerp.Lock();
    collisionToken_ = positioning.AllowNoEntityCollisions();
    const auto own = [&](const Box<ModifiableValue>& value) {
        return ValueModifierUtils::GetModified(value, entity->Modifiers);
    };
    // The modifiers are read once, here: what changes them later does not alter a run that has
    // begun.
    speed_ = own(settings.movementSpeedStart);
    speedMax_ = own(settings.movementSpeedMax);
    turningSpeed_ = own(settings.turningSpeed);
    const FixedNumber duration =
        FixedNumber::FromThreeDecimal(settings.movementSpeedDurationToMaxValue3dp);
    // From 4 to 10 in a duration of 1500, which is 1.5 seconds, the speed grows by 4 a second.
    speedIncrease_ = (speedMax_ - speed_) / duration;
    speedIncreaseStopTime_ = World->Time() + duration;
    direction_ = FindStartDirection().Normalized();
    if (direction_.HasMagnitude()) {
        positioning.TargetPosition = positioning.Position() + direction_;
    } else {
        Logger::Warn("SteeringMovementEffect - couldn't get a facing direction to start with.");
    }
}

FVector SteeringMovementEffect::FindStartDirection() const {
    const EntityPosition& positioning = *entity->Positioning;
    const FVector moved = positioning.PositionMovementDirection();
    // The first direction with any length wins, and the facing goes before the stick. If none has
    // one, the result may have no length either, which SetParent checks.
    for (const FVector direction : {positioning.Facing(), positioning.TargetDirection,
                                    positioning.MovementDirectionIsMoving() ? moved : FVector(),
                                    positioning.TargetPosition - positioning.Position()}) {
        if (direction.HasMagnitude()) return direction;
    }
    return moved;
}

void SteeringMovementEffect::End() {
    speedToken_.Release();
    lerpToken_.Release();
    collisionToken_.Release();
}

void SteeringMovementEffect::Turn() {
    const FVector stick = entity->Positioning->TargetDirection;
    const FixedNumber current = direction_.GetAngleDegrees();
    const FixedNumber desired = (stick.HasMagnitude() ? stick : direction_).GetAngleDegrees();
    const FixedNumber difference =
        FixedMath::GetAngleDifferenceAndDirectionDegrees(desired, current);
    // The turn is cut to what is left, so the heading does not swing past the stick. At 180
    // degrees a second and a tick of 0.05 it is at most 9: from 90 towards 60 it comes to 81.
    // Without a stick the difference is zero and the heading stays.
    const FixedNumber turn =
        FixedMath::Min(FixedMath::Abs(difference), turningSpeed_ * World->TickDeltaTime());
    direction_ = FVector::FromDegrees(current + (difference > 0 ? turn : -turn));
}

void SteeringMovementEffect::Tick() {
    Turn();
    EntityPosition& positioning = *entity->Positioning;
    const bool stopsAtPits = settings.intoPitBehaviour == SteeringMovementIntoPitBehaviour::Stop;
    const FVector start = positioning.Position();
    const FixedNumber step = speed_ * World->TickDeltaTime();
    positioning.MoveTowards(start + direction_, step, stopsAtPits);
    // A fall ends the tick here, before collision, facing and speed are looked at.
    if (!stopsAtPits && positioning.CheckFall()) return;
    if (positioning.WasColliding()) RunInto(start, step);
    positioning.TargetPosition = positioning.Position() + direction_;
    positioning.SetFacing(direction_);
    positioning.ViewPredictedTargetPosition.reset();
    if (World->Time() < speedIncreaseStopTime_) {
        // The cap keeps the last tick of the increase from going beyond the maximum.
        speed_ = FixedMath::Min(speed_ + speedIncrease_ * World->TickDeltaTime(), speedMax_);
    }
}

// The body stops just short of a pit, as of a wall.
bool SteeringMovementEffect::IsAtPit() const {
    // Looks 0.05 ahead, because the body itself still stands on firm ground.
    const FVector ahead = entity->Position() + direction_ * FixedNumber::FromTwoDecimal(5);
    return World->Layout->TestFall(ahead, entity->Positioning->PhysicalRadius());
}

void SteeringMovementEffect::RunInto(FVector start, FixedNumber step) {
    const bool stopsAtPits = settings.intoPitBehaviour == SteeringMovementIntoPitBehaviour::Stop;
    // The pit goes first: it ends the run even where walls are set not to.
    if (stopsAtPits && IsAtPit()) return EndWith(settings.pitHitOutput);
    if (!settings.stopOnGlancingThreshold) return;
    // The share of the step that was really covered tells a slide from a full hit. With a step of
    // 0.4 and a ratio of 500, or 0.5, moving 0.1 gives 0.25 and ends the run, while 0.3 gives 0.75
    // and it goes on.
    const FixedNumber travelled = start.GetDistance(entity->Position()) / step;
    if (travelled < FixedNumber::FromThreeDecimal(settings.glanceAngleTraveledRatio3dp)) {
        EndWith(settings.wallHitOutput);
    }
}

void SteeringMovementEffect::EndWith(const Box<AbilityOutput>& output) {
    World->AbilityOutputs->DeployDirectOutput(output.Get(), *entity, *entity);
    Parent->End();
}

}  // namespace grindle
