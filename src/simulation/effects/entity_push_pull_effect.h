#pragma once

#include "config/gameplay/effects_movement.h"
#include "foundation/locks/locker.h"
#include "foundation/math/fvector.h"
#include "simulation/effects/entity_effect.h"
#include "simulation/spatial/fixed_easing.h"

namespace grindle {

// Moves an entity by force, along a line and an easing curve: knock-backs, pulls, dashes, leaps.
// Who is moved steers a little on top of it.
class EntityPushPullEffect : public AbstractEntityEffect<PushPullEffectTemplate> {
  public:
    using AbstractEntityEffect::AbstractEntityEffect;
    const char* Name() const override { return "EntityPushPullEffect"; }
    void SetParent(EffectGroup& group) override;
    void Tick() override;
    void End() override;

    // For views: how long the movement takes, and how high the moved entity flies right now.
    FixedNumber Duration() const { return duration_; }
    FixedNumber GetHeightY() const { return currentHeightY_; }

    // Applies the output of the movement's end; returns whether it is over.
    bool OnReached();

  private:
    bool IsCancelledByOther();
    void PlanWay();
    void ScaleWay(FVector target);
    FVector CalculateTargetPos() const;
    struct Step {
        FVector way;         // along the curve, before limits
        FixedNumber length;  // after them; negative: back
        bool over = false;
    };
    Step NextStep(FVector target);
    void LimitStep(Step& step, FVector target, FixedNumber eased);
    void Move(const Step& step);
    bool HitSomebody();
    void CheckFalling();
    void RenewKillCredit(bool first);
    void EndSpeedLock();

    Ref<Entity> mover_;
    Ref<Entity> targetEntity_;
    FixedNumber speed_;
    FixedNumber duration_;
    FixedNumber travelDistance_;  // positive: away from the target point
    FixedNumber travelDistanceLeft_;
    FixedNumber minDistance_;  // to the target point
    FixedNumber maxDistance_;  // 0: none
    FixedNumber time_;
    FVector startingFacing_;
    FVector startingPosition_;
    FixedNumber startingMovementSpeed_;
    bool movesSelf_ = false;
    bool movesToCastTarget_ = false;
    EasingFunction easing_ = nullptr;
    FVector lastEasePosition_;
    LockToken collisionToken_;
    LockToken movementToken_;
    FixedNumber currentHeightY_;
    FixedNumber secondsInFallPosition_;
};

}  // namespace grindle
