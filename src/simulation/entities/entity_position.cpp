/*
 * Walks an entity towards its target position, one step a frame, and remembers where earlier
 * frames began. With a body, the body holds the position and the collision masks decide what stops
 * it; without one, position_ holds it and the entity goes straight to its target. Team, class and
 * the locks together make up those masks, so a change to one of them must keep the others. The
 * drawn position is moved separately and does not feed back into the simulated one.
 */
#include "simulation/entities/entity_position.h"

#include <algorithm>

#include "config/gameplay/entities.h"
#include "config/gameplay/gameplay_settings.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/core/world_teams.h"
#include "simulation/entities/entity.h"
#include "simulation/level/world_layout.h"
#include "simulation/players/world_player.h"
#include "simulation/spatial/physics_layers.h"
#include "simulation/spatial/physics_world.h"

namespace grindle {
namespace {

// An entity that walks into an obstacle gives up after this many frames.
constexpr int kFramesUntilGivingUp = 6;

// A way cut to `length` at most. Divides before it multiplies, as every participant does.
FVector LimitedTo(FVector way, FixedNumber length) {
    const FixedNumber distance = way.Magnitude();
    // A way of (6, 8) cut to 5 has length 10, is divided to (0.6, 0.8) and becomes (3, 4). A zero
    // way is returned as it is, so it is not divided by its own length.
    return distance > length ? way / distance * length : way;
}

}  // namespace

void EntityPosition::SetParent(Entity&) {
    const EntityTemplate& base = Template();
    if (base.speed)
        SpeedModifiers.SetBaseValue(FixedNumber::FromThreeDecimal(base.speed->value3dp));
    SpeedModifiers.StartTrackModifiableValue(base.speed.Get(), Modifiers());
    SpeedModifiers.Changed.Add(Bind<&EntityPosition::OnSpeedModChanged>(this));
    NoEntityCollisions.FullyReleased.Add(
        Bind<&EntityPosition::NoEntityCollisionsFullyReleased>(this));
    const FixedNumber radius = ValueModifierUtils::GetInitialValue(base.physicalRadius.Get());
    // The body must exist before SetTeamMasks, which stops early without one and would leave the
    // layers unset.
    if (radius > 0) CreateBody(radius);
    SetTeamMasks();
    ViewPredictedPosition = position_;
}

void EntityPosition::CreateBody(FixedNumber radius) {
    body_ = std::make_unique<CircleShape>(position_, radius);
    World->Layout->PhysicalWorld().AddShape(*body_);
    canFallToDeath_ = entity->TemplateClass().canFallToDeath;
    // Both fall flags are set here alone, so an entity without a body does not fall into pits.
    checkForFallWhenWalking_ = canFallToDeath_ && Setup->Gameplay.walkControlFallCheck;
}

void EntityPosition::SetTeamMasks() {
    const EntityClassTemplate& type = entity->TemplateClass();
    const WorldTeam& team = World->Teams->MasksOf(entity->Team());
    noEntityCollisionMask_ = type.collisionsMask | team.InvertedAreaMask;
    walkCollisionMask_ = noEntityCollisionMask_;
    if (!body_) return;
    walkCollisionMask_ |= team.InvertedEntitiesMask;  // only bodies meet bodies
    // These layers go to the body, or to bodyLayerBefore_ while NoEntityCollisions is held. A team
    // change during the hold thus does not make the entity solid too early, and the release brings
    // out the new layers.
    int layers = type.physicsLayer;
    if (type.teamCollisionEnable) {
        layers |= team.EntitiesMask;
        if (Setup->Gameplay.collideWithFriendlies) walkCollisionMask_ |= team.EntitiesMask;
    }
    (NoEntityCollisions.IsLocked() ? bodyLayerBefore_ : body_->layerMask) = layers;
}

void EntityPosition::OnTeamChanged() {
    // SetTeamMasks builds the walk mask anew, which would drop bits that others put in through
    // SetWalkCollisionMask. The ones in TeamOnlyAreaMask are saved and put back.
    const int carriesFlag = walkCollisionMask_ & PhysicsUtils::TeamOnlyAreaMask;
    SetTeamMasks();
    walkCollisionMask_ |= carriesFlag;
}

void EntityPosition::OnRemoved() {
    SpeedModifiers.StopTrackModifiableValue();
    if (body_) {
        // Copied before the body goes, since Position() falls back to position_ from then on.
        position_ = body_->Position;
        World->Layout->PhysicalWorld().RemoveShape(*body_);
        body_.reset();
    }
    NoEntityCollisions.FullyReleased.Remove(
        Bind<&EntityPosition::NoEntityCollisionsFullyReleased>(this));
}

void EntityPosition::SetPosition(FVector position) {
    (body_ ? body_->Position : position_) = position;
}

void EntityPosition::SetFacing(FVector facing) {
    if (FacingLock.IsReleased()) facing_ = facing;
}

void EntityPosition::Tick() {
    // Recorded before the step and also when the entity can't move, so there is one entry for each
    // tick; GetPositionAtFrame counts back through them.
    history_.push_back(Position());
    if (history_.size() > WorldSetup::MaxPositionRollBackFrames) history_.erase(history_.begin());
    if (!CanMove()) return;
    MoveTowards(TargetPosition, Speed() * World->TickDeltaTime(), checkForFallWhenWalking_);
    // A step without a collision sets the count back to zero, so only frames in a row add up.
    numFramesColliding_ = wasColliding_ ? numFramesColliding_ + 1 : 0;
    if (numFramesColliding_ >= kFramesUntilGivingUp) {
        // With the target at its own position the next step has no way to go, so it doesn't
        // collide and the count starts again.
        TargetPosition = Position();
        ViewPredictedTargetPosition.reset();
    }
}

void EntityPosition::MoveTowards(FVector target, FixedNumber maxDistance, bool fallCheck) {
    wasColliding_ = false;
    // The fall comes first: an entity that can move and is over a pit falls even if the step has
    // no length, and one that falls does not step.
    if ((CanMove() && CheckFall()) || maxDistance == 0) return;
    const FVector start = Position();
    if (!body_) {
        position_ = FVector::MoveTowards(position_, target, maxDistance);
    } else if (const FVector way = target - start; way.Magnitude() != 0) {
        wasColliding_ =
            body_->Move(LimitedTo(way, maxDistance), GetWalkCollisionMask(fallCheck)).collided;
    }
    // Measured from where the entity really came to, not from the way it asked for, so one held by
    // a wall counts as standing. The direction is the step itself, not a unit vector, and keeps
    // its last value while the entity stands.
    const FVector moved = Position() - start;
    isMoving_ = moved.HasMagnitude();
    if (isMoving_) movementDirection_ = moved;
}

int EntityPosition::GetWalkCollisionMask(bool fallCheck) const {
    const int falls = fallCheck ? PhysicsUtils::FallCollisionMask : 0;
    // The passthrough lock wins over NoEntityCollisions and leaves out the class's own collision
    // mask, but a fall check still adds the pits.
    if (PhysicalPassthroughLock.IsLocked()) {
        const WorldTeam& team = World->Teams->MasksOf(entity->Team());
        return team.InvertedAreaMask | PhysicsUtils::ImpassableWallMask | falls;
    }
    return (NoEntityCollisions.IsLocked() ? noEntityCollisionMask_ : walkCollisionMask_) | falls;
}

bool EntityPosition::IsFallPosition(FVector position) const {
    return World->Layout->TestFall(position, FixedNumber::Zero);
}

bool EntityPosition::TestIfInFallPosition() const {
    return canFallToDeath_ && body_ && IsFallPosition(body_->Position);
}

bool EntityPosition::CheckFall() {
    const auto prevents = [](IFallGuard* guard) { return guard->PreventsFall(); };
    // Guards are asked only over a pit, and asking stops at the first one that prevents the fall,
    // so a guard that acts when asked does not act too early.
    if (!TestIfInFallPosition() || std::ranges::any_of(FallGuards, prevents)) return false;
    ForceFallOffNow();
    return true;
}

void EntityPosition::ForceFallOffNow() {
    // Set before the health drops, so whatever reacts to that can already tell a fall from another
    // death.
    hadFallenOffLevel_ = true;
    if (entity->HasBaseHealth()) {
        entity->SetHealth(FixedNumber::Zero);
    } else {
        entity->MarkForRemoval();
    }
}

LockToken EntityPosition::AllowNoEntityCollisions() {
    // Only the first hold saves the layers; a second would save the replacement and lose the real
    // ones. It has to happen before Lock(), after which the locker no longer counts as released.
    if (NoEntityCollisions.IsReleased() && body_) {
        bodyLayerBefore_ = std::exchange(body_->layerMask, PhysicsUtils::NoEntityCollisions);
    }
    return NoEntityCollisions.Lock();
}

void EntityPosition::NoEntityCollisionsFullyReleased() {
    if (body_) body_->layerMask = std::exchange(bodyLayerBefore_, 0);
}

void EntityPosition::OnSpeedModChanged() {
    if (!CanMove()) ViewPredictedTargetPosition.reset();
}

FVector EntityPosition::GetPositionAtFrame(int frame) const {
    // With the world at frame 100 and ten entries, frame 97 gives back = 2 and index 8, the second
    // newest. Frame 99 or later gives the current position, and frame 50 is clamped to the oldest
    // entry. The 64 bits keep the subtraction from overflowing.
    const int64_t back = int64_t{World->Frame()} - frame - 1;  // players name any frame
    if (frame == 0 || history_.empty() || back <= 0) return Position();
    const auto count = static_cast<int64_t>(history_.size());
    return history_[static_cast<size_t>(std::clamp<int64_t>(count - back, 0, count - 1))];
}

FVector EntityPosition::GetSafeMovePositionTowards(FVector target) const {
    if (!body_) return target;
    const int mask = World->Teams->MasksOf(entity->Team()).SafeWalkMask;
    return body_->GetMovePosition(body_->Position, target - body_->Position, mask, false).position;
}

bool EntityPosition::InRangeFromOuter(FVector position, FixedNumber distance) const {
    return Position().InRange(position, distance + PhysicalRadius());
}

bool EntityPosition::InRangeFromOuter(const Entity& other, FixedNumber distance) const {
    // Measured from rim to rim: with radii 1 and 2 and a distance of 3, the centres are compared
    // with 6.
    return other.Position().InRange(
        Position(), distance + PhysicalRadius() + other.Positioning->PhysicalRadius());
}

void EntityPosition::PredictView(FixedNumber deltaTime) {
    const GameplaySettings& settings = Setup->Gameplay;
    const auto drift = [&](int rate3dp) {
        // Closes a share of the gap on each call: a rate of 5000 is 5 a second, so 0.02 seconds
        // close a tenth of it.
        ViewPredictedPosition = FVector::Lerp(ViewPredictedPosition, Position(),
                                              deltaTime * FixedNumber::FromThreeDecimal(rate3dp));
    };
    const bool moves = CanMove() || MidViewLerp.IsLocked() || SmoothViewLerp.IsLocked();
    // An entity that stands or is over a pit is only drawn closer to its real position, not walked
    // ahead of it.
    if (!moves || IsFallPosition(Position())) {
        drift(settings.entityPositionFastLerp3dp);
        ViewPredictedTargetPosition.reset();
        return;
    }
    // If both locks are held, the middle rate wins.
    drift(MidViewLerp.IsLocked()      ? settings.entityPositionMidLerp3dp
          : SmoothViewLerp.IsLocked() ? settings.entityPositionFastLerp3dp
                                      : settings.entityPositionLerp3dp);
    const FVector target = ViewPredictedTargetPosition.value_or(TargetPosition);
    const FixedNumber step = Speed() * deltaTime;
    if (!body_) {
        ViewPredictedPosition = FVector::MoveTowards(ViewPredictedPosition, target, step);
    } else if (const FVector way = target - ViewPredictedPosition; way.Magnitude() != 0) {
        // The same mask as in Tick, so the drawn entity is stopped by the same kinds of things as
        // the real one.
        const int mask = GetWalkCollisionMask(checkForFallWhenWalking_);
        ViewPredictedPosition =
            body_->GetMovePosition(ViewPredictedPosition, LimitedTo(way, step), mask, true)
                .position;
    }
}

}  // namespace grindle
