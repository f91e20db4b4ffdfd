#pragma once

#include "simulation/effects/entity_effect.h"

namespace grindle {

// Changes hits while the effect runs, and does something at each change. Several on one entity work
// one after the other, each on what the one before left.
class EntityDamageModifierEffect : public AbstractEntityEffect<DamageModifierEffect> {
  public:
    using AbstractEntityEffect::AbstractEntityEffect;
    void SetParent(EffectGroup& group) override;

  protected:
    // Changes the hit's damage; `other` is the entity at its other end.
    void Modify(FixedNumber& damage, Entity& attacker, Entity& target, Entity& other);

  private:
    bool DecideToMod(const Entity& attacker, const Entity& target) const;
    FixedNumber ModifyValue(FixedNumber damage) const;
    void DidModification(FixedNumber damage, FixedNumber change, Entity& other);
    void CountUse(FixedNumber change);

    FixedNumber cooldownEndTime_;
    int countLeft_ = 0;   // 0: no limit
    FixedNumber hpLeft_;  // of change; 0: no limit
    bool triggering_ = false;
};

// Changes the hits that the carrier deals.
class DamageProductionModifierEffect : public EntityDamageModifierEffect {
  public:
    using EntityDamageModifierEffect::EntityDamageModifierEffect;
    const char* Name() const override { return "DamageProductionModifierEffect"; }
    void SetParent(EffectGroup& group) override;
    void End() override;

  private:
    void Process(CastData& cast, CastDataTarget& target);
};

// Changes the hits that the carrier takes.
class DamageReceivingModifierEffect : public EntityDamageModifierEffect {
  public:
    using EntityDamageModifierEffect::EntityDamageModifierEffect;
    const char* Name() const override { return "DamageReceivingModifierEffect"; }
    void SetParent(EffectGroup& group) override;
    void End() override;

  private:
    void Process(CastData& cast, CastDataTarget& target);
};

}  // namespace grindle
