#pragma once

#include "config/gameplay/effects_movement.h"
#include "foundation/locks/locker.h"
#include "foundation/math/fvector.h"
#include "simulation/effects/entity_effect.h"

namespace grindle {

// The carrier runs ahead by itself, faster and faster, and the player only steers.
class SteeringMovementEffect : public AbstractEntityEffect<SteeringMovementEffectTemplate> {
  public:
    using AbstractEntityEffect::AbstractEntityEffect;
    const char* Name() const override { return "SteeringMovementEffect"; }
    void SetParent(EffectGroup& group) override;
    void Tick() override;
    void End() override;

  private:
    FVector FindStartDirection() const;
    void Turn();
    bool IsAtPit() const;
    void RunInto(FVector start, FixedNumber step);
    void EndWith(const Box<AbilityOutput>& output);

    LockToken speedToken_;
    LockToken lerpToken_;
    LockToken collisionToken_;
    FVector direction_;
    FixedNumber speed_;
    FixedNumber speedMax_;
    FixedNumber speedIncrease_;  // in a second
    FixedNumber speedIncreaseStopTime_;
    FixedNumber turningSpeed_;  // degrees in a second
};

}  // namespace grindle
