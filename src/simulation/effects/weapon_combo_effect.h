#pragma once

#include "config/gameplay/effects_weapons.h"
#include "foundation/signals/fast_signal.h"
#include "simulation/combat/weapon_plugin.h"
#include "simulation/effects/entity_effect.h"

namespace grindle {

// Successive uses of a weapon go through a list of abilities, as long as they come quickly.
class WeaponAbilitySwitchComboEffect
    : public AbstractEntityEffect<WeaponAbilitySwitchComboEffectTemplate>,
      public IAbilityWeaponPlugin {
  public:
    using AbstractEntityEffect::AbstractEntityEffect;
    const char* Name() const override { return "WeaponAbilitySwitchComboEffect"; }
    void SetParent(EffectGroup& group) override;
    void Tick() override;
    void End() override;

    FastSignal<WeaponAbilitySwitchComboEffect&, int> Changed;  // the step that comes next

    bool GetSwappedWeaponAbility(WeaponTypeAssignment weapon,
                                 const AbilityTemplate*& ability) override;
    YesNoAuto CanUseWeapon(WeaponTypeAssignment weapon) override;
    bool UseWeapon(WeaponTypeAssignment weapon, FVector target, int startedFrame) override;
    // Holding a weapon of the combo does nothing.
    bool StartUsingWeapon(WeaponTypeAssignment weapon) override {
        return weapon == settings.switchFromWeapon;
    }
    bool StopUsingWeapon(WeaponTypeAssignment weapon) override {
        return weapon == settings.switchFromWeapon;
    }

  private:
    bool Takes(WeaponTypeAssignment weapon) const;
    const AbilityTemplate* CurrentAbility() const;
    const AbilityTemplate* LastAbility() const;
    void Reset() { index_ = settings.startWithSwappedAbility ? 0 : -1; }
    void WaitFor(const AbilityTemplate& last, const AbilityTemplate& next) const;
    void MoveOn();
    void OnPostProducedDamage(CastData& cast, CastDataTarget& target);

    const AbilityTemplate* base_ = nullptr;  // of the slot itself, before the list
    int index_ = -1;
    FixedNumber comboEndTime_;
    FixedNumber lastUsedTime_;
    FixedNumber lastDamageTime_;
};

}  // namespace grindle
