#pragma once

#include "config/gameplay/effects_movement.h"
#include "foundation/math/fvector.h"
#include "simulation/effects/entity_effect.h"
#include "simulation/entities/entity_projectile.h"

namespace grindle {

// Swats enemy projectiles around the carrier, or in a cone before it, and answers each with an
// ability towards where it came from.
class ReflectProjectileEffect : public AbstractEntityEffect<ReflectProjectileEffectTemplate>,
                                public IEntityProjectileAbsorber {
  public:
    using AbstractEntityEffect::AbstractEntityEffect;
    const char* Name() const override { return "ReflectProjectileEffect"; }
    void SetParent(EffectGroup& group) override;
    void Tick() override;
    void End() override;
    bool OnProjectileHitAlongPath(EntityProjectile& projectile) override;

  private:
    void DetermineFacing();
    bool CanReflect(const Entity& other) const;
    void Reflect(EntityProjectile& projectile);

    int reflected_ = 0;
    FixedNumber rangeSquared_;
    FixedNumber innerSquared_;  // what is nearer is not reflected
    FixedNumber coneAngle_;     // to each side; 0: all around
    FVector facing_;
};

}  // namespace grindle
