#pragma once

#include "simulation/effects/entity_effect.h"
#include "simulation/entities/entity_component.h"

namespace grindle {

// Points that take damage before health does. An entity may have several shields; the newest
// suffers first, and one that is used up is gone.
class EntityShield : public AbstractEntityComponent {
  public:
    const char* Name() const override { return "EntityShield"; }

    // Gives a shield, and returns its number, or 0 when there is none: for the dead, or of no
    // points. The effect that gave it ends when it is used up.
    int Add(FixedNumber amount, EffectGroup* from = nullptr);
    void Remove(int shield);
    // Takes damage off the shields. Negative damage, which heals, raises the newest one.
    void ReceiveDamage(FixedNumber amount);
    FixedNumber Amount() const { return amount_; }

  private:
    struct Shield {
        int number;
        FixedNumber points;
        Ref<EffectGroup> from;
    };
    void UpdateAmount();

    List<Shield> shields_;  // oldest first
    int lastNumber_ = 0;
    FixedNumber amount_;
};

// A shield for as long as the effect lasts, and an effect for as long as the shield does.
class ShieldEffect : public AbstractEntityEffect<ShieldEffectTemplate> {
  public:
    using AbstractEntityEffect::AbstractEntityEffect;
    const char* Name() const override { return "ShieldEffect"; }
    void SetParent(EffectGroup& group) override;
    void End() override;

  private:
    int shield_ = 0;
};

}  // namespace grindle
