/*
 * Moves an entity along an eased line, towards or away from a point, while a zero speed modifier
 * switches off its own walking. SetParent picks who moves, settles the contest with another
 * movement, takes the locks and plans distance, speed and duration. Tick then takes the next piece
 * of the curve, limits it, moves, and looks for hits and pits. When a limit, a hit or the end of
 * the way is met, OnReached decides whether the group ends, the movement stops or things go on. A
 * speed_ of zero marks a movement that is not running.
 */
#include "simulation/effects/entity_push_pull_effect.h"

#include "config/gameplay/abilities.h"
#include "config/gameplay/entities.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/world_ability_outputs.h"
#include "simulation/combat/world_ability_targeting.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity_position.h"
#include "simulation/entities/world_entities.h"

namespace grindle {
namespace {

constexpr FixedNumber kZero = FixedNumber::Zero;
constexpr FixedNumber kOne = FixedNumber::One;

}  // namespace

void EntityPushPullEffect::SetParent(EffectGroup& group) {
    AbstractEntityEffect::SetParent(group);
    // Without a giver the entity plays both parts, which makes movesSelf_ true further down.
    Entity* giver = EffectGiver() ? EffectGiver() : entity;
    mover_ = settings.pushPullCaster ? giver : entity;
    targetEntity_ = settings.pushPullCaster ? entity : giver;
    // Decided before any lock is taken or way planned, so a movement that loses never gets a
    // speed, and Tick leaves it idle.
    if (IsCancelledByOther()) return;
    // Heavy classes cannot be moved.
    const auto& weight = targetEntity_->TemplateClass().pushPullMultiplayer;
    if (GetModified(weight, 1) < FixedNumber::Half ||
        (settings.justFirstTarget && group.Cast &&
         group.Cast->FirstTarget() != targetEntity_.Get())) {
        OnReached();
        return;
    }
    EntityPosition& positioning = *mover_->Positioning;
    movesSelf_ = mover_.Get() == targetEntity_.Get();
    startingFacing_ = mover_->Facing();
    startingPosition_ = mover_->Position();
    if (const CastData* cast = group.Cast) {
        movesToCastTarget_ = settings.towardsTargetPosition && cast->Ability &&
                             cast->Ability->aimingType == AimingType::Area &&
                             ValueModifierUtils::GetInitialValue(cast->Ability->distance.Get()) > 0;
    }
    if (!settings.collisionsEnabled) collisionToken_ = positioning.PhysicalPassthroughLock.Lock();
    // PlanWay reads movesSelf_, movesToCastTarget_ and the starting position and facing, so these
    // have to be set by now.
    PlanWay();
    // Has to be read before the zero modifier goes on; Move uses it to let the mover steer.
    startingMovementSpeed_ = positioning.Speed();
    movementToken_ = positioning.SpeedModifiers.Multiply(kZero);
    // A way of 6 at speed 12 takes half a second. The sign of the distance gives only the
    // direction.
    duration_ = FixedMath::Abs(travelDistance_) / speed_;
    easing_ = FixedEasing::GetEaseFuncWithDefault(settings.easing);
    mover_->Effects->PushPull.TryDispatch(*this, true);
    RenewKillCredit(true);
}

// The higher priority wins, of equals the newer one. Only the first other movement is compared.
bool EntityPushPullEffect::IsCancelledByOther() {
    for (const Ref<EffectGroup>& group : mover_->Effects->Groups()) {
        auto* other = group->Find<EntityPushPullEffect>();
        if (!other || other == this) continue;
        // Priority 1 against 2 loses, while 2 against 2 does not, so there the other movement has
        // to give way.
        const bool lost = settings.priority < other->settings.priority;
        // Keeps the group alive while OnReached may end it. Returning right afterwards avoids
        // walking on through a list that may have changed.
        const Ref<EffectGroup> held = group;
        (lost ? this : other)->OnReached();
        return lost;
    }
    return false;
}

void EntityPushPullEffect::PlanWay() {
    speed_ = FixedMath::Abs(GetModified(settings.speed));
    const FixedNumber distance = GetModified(settings.distance);
    travelDistance_ = distance;
    travelDistanceLeft_ = FixedMath::Abs(distance);
    minDistance_ = FixedMath::Abs(GetModified(settings.min));
    // A pull towards somebody else stops at least a quarter short of his position.
    if (!movesSelf_) minDistance_ = FixedMath::Max(minDistance_, FixedNumber::Quarter);
    maxDistance_ = FixedMath::Abs(GetModified(settings.max));
    // For an entity that moves itself the point depends on travelDistance_, which is why that is
    // set first.
    const FVector target = CalculateTargetPos();
    if (!settings.speed && Parent->LifeLeft > 0) {
        // The entity goes all the way to the target point, in the time that the effect lasts.
        const FixedNumber way = mover_->Position().GetDistance(target);
        // The configured distance gives just the direction here. With 6 to go and half a second
        // left, the speed becomes 12.
        travelDistance_ = distance < 0 ? -way : way;
        speed_ = way / Parent->LifeLeft;
    }
    if (settings.scaleDistanceStartsAt && settings.scaleDistanceEndsAt) ScaleWay(target);
}

// The further the target point, the shorter the way. Beyond the end it turns round, as levels want.
void EntityPushPullEffect::ScaleWay(FVector target) {
    const FixedNumber start = GetModified(settings.scaleDistanceStartsAt);
    const FixedNumber end = GetModified(settings.scaleDistanceEndsAt);
    const FixedNumber distance = mover_->Position().GetDistance(target);
    if (distance >= start) {
        // With start 4 and end 8, a distance of 6 gives 1 - 2/4 = 0.5, 8 gives 0 and 10 gives
        // -0.5. A negative scale also turns positive min and max distances negative, and LimitStep
        // ignores those that are not above zero.
        const FixedNumber scale = kOne - (distance - start) / (end - start);
        travelDistance_ *= scale;
        minDistance_ *= scale;
        maxDistance_ *= scale;
    }
    travelDistanceLeft_ = FixedMath::Abs(travelDistance_);
}

FVector EntityPushPullEffect::CalculateTargetPos() const {
    if (movesToCastTarget_) return Parent->Cast->TargetPosition;
    if (movesSelf_) return startingPosition_ + startingFacing_ * FixedMath::Abs(travelDistance_);
    // Read anew in each tick, so the line follows a target that moves.
    return targetEntity_->Position();
}

bool EntityPushPullEffect::OnReached() {
    // Above zero only while the last check found the mover over a pit, so a movement that stops
    // there does not leave him standing on nothing.
    if (secondsInFallPosition_ > 0 && mover_->IsAlive()) mover_->Positioning->CheckFall();
    switch (settings.onReach) {
        case PushPullEndBehaviour::Continue:
            return false;
        case PushPullEndBehaviour::StopPushPull:
            EndSpeedLock();
            // Makes Tick return at once while the group itself lives on.
            speed_ = kZero;
            return true;
        default:
            Parent->End();
            return true;
    }
}

// Runs from OnReached as well as from End, and also when no lock was ever taken, so releasing a
// token twice or empty has to be harmless.
void EntityPushPullEffect::EndSpeedLock() {
    collisionToken_.Release();
    movementToken_.Release();
}

void EntityPushPullEffect::End() {
    EndSpeedLock();
    mover_->Effects->PushPull.TryDispatch(*this, false);
}

void EntityPushPullEffect::Tick() {
    if (speed_ == 0) return;
    time_ += World->TickDeltaTime();
    if (travelDistanceLeft_ <= 0) {
        if (OnReached()) Parent->End();
        return;
    }
    const FVector target = CalculateTargetPos();
    const Step step = NextStep(target);
    if (step.over) return;
    Move(step);
    if (HitSomebody()) return;
    CheckFalling();
    travelDistanceLeft_ -= FixedMath::Abs(step.length);
    // The limits or the curve left nothing to go, or turned the step back. Under Continue
    // OnReached returns false, and the tick goes on.
    if (step.length <= 0 && OnReached()) return;
    if (time_ >= duration_ && OnReached()) return;
    RenewKillCredit(false);
}

EntityPushPullEffect::Step EntityPushPullEffect::NextStep(FVector target) {
    const FVector direction = (target - startingPosition_).Normalized();
    time_ = FixedMath::Min(time_, duration_);
    // A positive distance leads away from the target point, which for a leap lies ahead.
    const FixedNumber change = movesSelf_ ? FixedMath::Abs(travelDistance_) : travelDistance_;
    // Somebody else at distance 4 gets change 4 and sign -1, which leads away from the target; at
    // -4 the two signs cancel and he is pulled in. A self-move of -4 has change 4 and sign 1, and
    // so goes forwards. Its eased value stays positive, so that LimitStep treats it like a push.
    const FixedNumber sign = movesSelf_ && travelDistance_ < 0 ? kOne : FixedNumber::NegativeOne;
    const FixedNumber eased = easing_(kZero, change, duration_, time_);
    const FVector position = startingPosition_ + direction * (eased * sign);

    const FixedNumber height = FixedNumber::FromThreeDecimal(settings.movementHeightY3dp);
    if (height > 0) {
        const FixedNumber share = FixedNumber::FromThreeDecimal(settings.movementHeightFraction3dp);
        // A share of 1 spreads the arc over the whole duration, with its peak halfway. A share of
        // 0.5 gives a factor of 1.5, so the mover is down again after two thirds of the time.
        const FixedNumber at = (time_ / duration_) * (kOne + (kOne - share));
        currentHeightY_ =
            at >= 0 && at <= kOne ? FixedMath::Sin(at * FixedMath::PI) * height : kZero;
    }
    if (!lastEasePosition_.HasMagnitude()) lastEasePosition_ = mover_->Position();
    // The step runs between two points of the curve and not from where the mover really stands, so
    // the curve does not undo his steering.
    Step step{.way = position - std::exchange(lastEasePosition_, position)};
    step.length = step.way.Magnitude();
    LimitStep(step, target, eased);
    return step;
}

// Changes the length but leaves the way as it is. Eased values of zero or below are pulls, held
// off by the min distance; those above are pushes and self-moves, held in by the max distance.
void EntityPushPullEffect::LimitStep(Step& step, FVector target, FixedNumber eased) {
    const FixedNumber distance = target.GetDistance(mover_->Position());
    if (eased <= 0) {
        if (minDistance_ > 0) {
            // At distance 3 with min 2.5, a step of 1 shrinks to 0.5. At distance 2 it becomes
            // -0.5, which backs the mover off if minPushesOut is set and is otherwise raised to
            // zero.
            step.length = FixedMath::Min(step.length, distance - minDistance_);
            if (!settings.minPushesOut) step.length = FixedMath::Max(step.length, kZero);
        }
        if (maxDistance_ > 0 && distance > maxDistance_) {
            OnReached();
            // A pull whose target is out of reach takes no step in this tick, whatever OnReached
            // returned.
            step.over = true;
        }
    } else if (maxDistance_ > 0 && distance >= maxDistance_) {
        step.over = OnReached();
        step.length = kZero;
    } else if (maxDistance_ > 0) {
        // At distance 4 with max 5, a step of 1.5 would go 0.5 too far and is cut to 1.
        step.length -= FixedMath::Max(kZero, distance + step.length - maxDistance_);
    }
}

void EntityPushPullEffect::Move(const Step& step) {
    EntityPosition& positioning = *mover_->Positioning;
    const FixedNumber steered = startingMovementSpeed_ * World->TickDeltaTime();
    const FVector way = step.way + positioning.TargetDirection.Normalized() * steered;
    positioning.MoveTowards(positioning.Position() + way, step.length + steered,
                            !settings.canGoThroughFallOffs);
    // Shifts the walking target along with the mover, so that he is not sent back to where he was
    // heading before.
    positioning.TargetPosition += way;
    positioning.ViewPredictedTargetPosition.reset();
}

bool EntityPushPullEffect::HitSomebody() {
    if (!settings.collisionOutput) return false;
    static const List<TargetingType> kEnemies{TargetingType::Enemy};
    const FixedNumber range = FixedNumber::FromThreeDecimal(settings.collisionDistance3dp);
    Entity* hit = nullptr;
    World->Entities->ForEachTargetable([&](Entity& other) {
        if (&other != mover_.Get() &&
            WorldAbilityTargeting::TargetTypeMatches(kEnemies, *mover_, other) &&
            mover_->Positioning->InRangeFromOuter(other, range)) {
            hit = &other;
        }
        return !hit;
    });
    // Under Continue OnReached returns false, so the mover passes through and no collision output
    // is applied.
    if (!hit || !OnReached()) return false;
    World->AbilityOutputs->DeployDirectOutput(settings.collisionOutput.Get(), *mover_, *hit,
                                              Modifiers());
    return true;
}

void EntityPushPullEffect::CheckFalling() {
    if (!settings.canFallOff) return;
    if (!mover_->Positioning->TestIfInFallPosition()) {
        // Only unbroken time over a pit counts; touching ground starts the delay afresh.
        secondsInFallPosition_ = kZero;
        return;
    }
    secondsInFallPosition_ += World->TickDeltaTime();
    if (secondsInFallPosition_ >= WorldSetup::FallOffDelayTime) {
        mover_->Positioning->ForceFallOffNow();
    }
}

// A death in a pit is credited to whoever pushed the entity there.
void EntityPushPullEffect::RenewKillCredit(bool first) {
    CastData* cast = Parent->Cast;
    if (!cast || cast->Producer->Team() == entity->Team()) return;
    // After the first time, credit is renewed only while this cast is still the last deadly one,
    // so it is not taken back from somebody who has hit the entity since.
    if (first || entity->Abilities->LastReceivedDeadlyCastData() == cast) {
        entity->Abilities->ReceivedDeadlyCastData(*cast);
    }
}

}  // namespace grindle
