#pragma once

#include <memory>
#include <optional>

#include "foundation/locks/locker.h"
#include "foundation/math/fvector.h"
#include "simulation/entities/entity_component.h"
#include "simulation/entities/numbers_stack.h"
#include "simulation/spatial/circle_shape.h"

namespace grindle {

// Something that may act instead of a fall, such as a leap.
class IFallGuard {
  public:
    virtual ~IFallGuard() = default;
    virtual bool PreventsFall() = 0;
};

// Where an entity is, faces and walks to. Players, bots, scripts and effects steer it by its
// TargetPosition; once a frame it takes one step there, stopping at what stands in its way.
class EntityPosition : public AbstractEntityComponent {
  public:
    const char* Name() const override { return "EntityPosition"; }
    using AbstractEntityComponent::SetParent;
    void SetParent(Entity& parent) override;
    void Tick() override;
    void OnRemoved() override;

    FVector Position() const { return body_ ? body_->Position : position_; }
    void SetPosition(FVector position);  // without looking for collisions
    FVector Facing() const { return facing_; }
    void SetFacing(FVector facing);  // ignored while FacingLock is held

    FVector TargetPosition;
    FVector TargetDirection;  // kept for movement effects

    NumbersStack SpeedModifiers;  // world units a second
    FixedNumber Speed() const { return SpeedModifiers.Value(); }
    bool CanMove() const { return Speed() > 0; }

    Locker FacingLock;
    Locker
        PhysicalPassthroughLock;  // walks through all but impassable walls and other teams' areas
    Locker NoEntityCollisions;    // taken with AllowNoEntityCollisions
    Locker MidViewLerp;
    Locker SmoothViewLerp;

    CircleShape* PhysicalBody() const { return body_.get(); }
    FixedNumber PhysicalRadius() const { return body_ ? body_->Radius : FixedNumber::Zero; }

    // Takes one step towards a point, of at most that length.
    void MoveTowards(FVector target, FixedNumber maxDistance, bool fallCheck);
    int GetWalkCollisionMask(bool fallCheck) const;
    int WalkCollisionMask() const { return walkCollisionMask_; }
    void SetWalkCollisionMask(int mask) { walkCollisionMask_ = mask; }
    // When its team changes, an entity is stopped by others than before, and stops others.
    void OnTeamChanged();
    bool ChecksForFallWhenWalking() const { return checkForFallWhenWalking_; }
    bool WasColliding() const { return wasColliding_; }
    int NumFramesColliding() const { return numFramesColliding_; }
    // The direction of the last step that moved the entity, and whether the last step did.
    FVector PositionMovementDirection() const { return movementDirection_; }
    bool MovementDirectionIsMoving() const { return isMoving_; }

    // Pits: a hero whose centre is over one falls to its death.
    bool IsFallPosition(FVector position) const;
    bool TestIfInFallPosition() const;
    bool CheckFall();
    void ForceFallOffNow();
    bool HadFallenOffLevel() const { return hadFallenOffLevel_; }
    List<IFallGuard*> FallGuards;

    // While the hold lasts, entities pass through this one and it through them.
    [[nodiscard]] LockToken AllowNoEntityCollisions();

    // Where the entity was when a frame began, as far back as it remembers.
    FVector GetPositionAtFrame(int frame) const;
    FVector GetSafeMovePositionTowards(FVector target) const;
    bool InRangeFromOuter(FVector position, FixedNumber distance) const;
    bool InRangeFromOuter(const Entity& other, FixedNumber distance) const;

    // For the views only: where the entity is drawn between two frames.
    FVector ViewPredictedPosition;
    std::optional<FVector> ViewPredictedTargetPosition;
    void PredictView(FixedNumber deltaTime);

  private:
    void CreateBody(FixedNumber radius);
    void SetTeamMasks();
    void OnSpeedModChanged();
    void NoEntityCollisionsFullyReleased();

    FVector position_;
    FVector facing_;
    std::unique_ptr<CircleShape> body_;
    List<FVector> history_;  // oldest first
    int walkCollisionMask_ = 0;
    int noEntityCollisionMask_ = 0;
    int bodyLayerBefore_ = 0;  // while NoEntityCollisions is held
    bool canFallToDeath_ = false;
    bool checkForFallWhenWalking_ = false;
    bool hadFallenOffLevel_ = false;
    bool wasColliding_ = false;
    int numFramesColliding_ = 0;
    FVector movementDirection_;
    bool isMoving_ = false;
};

}  // namespace grindle
