#pragma once

#include "config/gameplay/effects_weapons.h"
#include "simulation/effects/entity_effect.h"

namespace grindle {

class AbilityState;

// Attacks by itself whoever comes near and does not carry this entity's mark yet.
class TargettedAutoAttackEffect : public AbstractEntityEffect<TargettedAutoAttack> {
  public:
    using AbstractEntityEffect::AbstractEntityEffect;
    const char* Name() const override { return "TargettedAutoAttackEffect"; }
    void SetParent(EffectGroup& group) override;
    void Tick() override;
    void End() override;

    const EffectTemplate* TrackerEffectTemplate() const { return settings.trackerEffect(); }

  private:
    EffectGroup* FindMark(const Entity& target) const;
    bool MayAttack(const Entity& target) const;
    void OnUltimateStarted(Entity& entity, bool activated);
    void OnProducedAbility(CastData& cast);
    void DoCooldownRefund();

    AbilityState* attack_ = nullptr;  // null: the effect does nothing
};

}  // namespace grindle
