#pragma once

#include "config/gameplay/effects_movement.h"
#include "foundation/routines/routine.h"
#include "simulation/effects/entity_effect.h"

namespace grindle {

// Sets off the player's own mines and the like when one of his abilities lands near them.
class ProximityDetonationEffect : public AbstractEntityEffect<ProximityDetonationEffectTemplate> {
  public:
    using AbstractEntityEffect::AbstractEntityEffect;
    const char* Name() const override { return "ProximityDetonationEffect"; }
    void SetParent(EffectGroup& group) override;
    void End() override;

    FixedNumber Range() const;  // views highlight it

  private:
    void OnProducedAbility(CastData& cast);
    static Routine DeployOnNextFrame(Ref<Entity> mine, Ref<EffectGroup> group,
                                     const AbilityTemplate& ability);
};

}  // namespace grindle
