#pragma once

#include "foundation/math/fvector.h"
#include "simulation/effects/entity_effect.h"

namespace grindle {

// Casts abilities and applies an output at intervals: poison, regeneration, auras.
class EntityTickingEffect : public AbstractEntityEffect<TickingEffectTemplate> {
  public:
    using AbstractEntityEffect::AbstractEntityEffect;
    const char* Name() const override { return "EntityTickingEffect"; }
    void SetParent(EffectGroup& group) override;
    void Tick() override;

  private:
    void OnInterval();
    FVector GetPositionForAbility() const;

    FixedNumber interval_;
    FixedNumber sinceLast_;
    FVector initialVector_;  // from the carrier to the cast's target point
    FVector initialTargetPosition_;
};

}  // namespace grindle
