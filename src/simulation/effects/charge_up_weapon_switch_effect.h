/*
 * Charges one weapon slot through a list of steps and answers for that slot with the ability of
 * the step reached. The public callbacks and Tick drive the private methods: holding builds heat,
 * heat selects the step, and a release fires it.
 */
#pragma once

#include "config/gameplay/effects_weapons.h"
#include "simulation/effects/charge_up.h"

namespace grindle {

// A weapon that becomes another at each step of its charge.
class ChargeUpWeaponSwitchEffect : public AbstractEntityEffect<ChargeUpWeaponSwitchEffectTemplate>,
                                   public IAbilityWeaponPlugin {
  public:
    using AbstractEntityEffect::AbstractEntityEffect;
    const char* Name() const override { return "ChargeUpWeaponSwitchEffect"; }
    void SetParent(EffectGroup& group) override;
    void Tick() override;
    void End() override;

    bool GetSwappedWeaponAbility(WeaponTypeAssignment weapon,
                                 const AbilityTemplate*& ability) override;
    bool GetSwappedWeaponModifiers(WeaponTypeAssignment weapon,
                                   Ref<ValueModifiers>& modifiers) override;
    YesNoAuto CanUseWeapon(WeaponTypeAssignment weapon) override;
    bool UseWeapon(WeaponTypeAssignment weapon, FVector target, int startedFrame) override;
    bool StartUsingWeapon(WeaponTypeAssignment weapon) override;
    bool StopUsingWeapon(WeaponTypeAssignment weapon) override;

  private:
    void StartHolding();
    void Charge();
    // The step must not be null; having no step is handled in Charge.
    void TakeStep(const ChargeUpWeaponStep* step);
    void OnRelease();
    void Fire();
    const AbilityTemplate* StepAbility() const;
    Ref<ValueModifiers> ChargedModifiers() const;

    ChargeUp charge_;
    // Points into the settings and is not owned; null below the first threshold and once a shot is
    // done.
    const ChargeUpWeaponStep* step_ = nullptr;
    FixedNumber recovery_;  // heat lost in a second after a shot
    // Stays set through a cooldown, so that the next charge can begin without a new press.
    bool wasHoldingDown_ = false;
};

}  // namespace grindle
