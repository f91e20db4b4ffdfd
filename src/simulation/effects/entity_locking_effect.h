/*
 * Declares an effect that holds its locks as a list of tokens and keeps facing, aim, aimed weapon
 * and position as members, so that they carry over between the separate calls of SetParent, Tick
 * and End.
 */
#pragma once

#include "foundation/locks/locker.h"
#include "foundation/math/fvector.h"
#include "simulation/effects/entity_effect.h"

namespace grindle {

// Keeps the carrier from moving, aiming, turning or using its abilities.
class EntityLockingEffect : public AbstractEntityEffect<LockingEffectTemplate> {
  public:
    using AbstractEntityEffect::AbstractEntityEffect;
    const char* Name() const override { return "EntityLockingEffect"; }
    void SetParent(EffectGroup& group) override;
    void Tick() override;
    void End() override;

  private:
    void HoldFacing();
    void FallIfStandingOverPit();

    List<LockToken> locks_;
    FVector initialFacing_;
    FVector initialAim_;
    WeaponTypeAssignment initialAimingWeapon_ = WeaponTypeAssignment::None;
    FVector lastPosition_;
    FixedNumber secsStandingStill_;
};

}  // namespace grindle
