#pragma once

#include "config/gameplay/gear.h"
#include "foundation/signals/fast_signal.h"
#include "simulation/combat/weapon_plugin.h"
#include "simulation/entities/entity_component.h"
#include "simulation/entities/numbers_stack.h"

namespace grindle {

// Charges a hero's ultimate, and runs it: for a time or a number of uses it stands in for other
// weapons, with modifiers of its own. Its charge partly survives the hero.
class EntityUltimateCharge : public AbstractEntityComponent, public IAbilityWeaponPlugin {
  public:
    const char* Name() const override { return "EntityUltimateCharge"; }
    using AbstractEntityComponent::SetParent;
    void SetParent(Entity& parent) override;
    void Tick() override;
    void OnRemoved() override;

    FixedNumber Charge() const { return charge_; }
    void SetCharge(FixedNumber charge);
    void AddCharge(FixedNumber amount);  // not cut off when it is full
    FixedNumber MaxCharge() const { return maxCharge_; }
    NumbersStack ChargeSpeedMultiplier{FixedNumber::One};
    bool ChargingEnabled() const;
    bool CanCharge() const { return !active_ && cooldownLeft_ <= 0 && ChargingEnabled(); }

    bool IsFullyCharged() const { return charge_ >= maxCharge_; }
    bool Active() const { return active_; }
    bool CanActivate() const { return !active_ && IsFullyCharged() && cooldownLeft_ <= 0; }
    bool Activate();
    void Deactivate();
    void DebugGiveStage() { SetCharge(maxCharge_); }

    // The ultimate of the hero's weapon.
    const EntityUltimateConfig& Ultimate() const { return *ultimate_; }
    bool NowNeedsToAimToActivate() const { return IsFullyCharged() && NeedsToAimAfterActivation(); }
    bool NeedsToAimAfterActivation() const {
        return ultimate_->triggerWeapon == WeaponTypeAssignment::None;
    }
    // The weapon that the ultimate stands in for right now, or None.
    WeaponTypeAssignment ActiveWeaponReplaceFrom() const;
    WeaponTypeAssignment TryGetSwappedWeapon(WeaponTypeAssignment weapon) const;
    // Whether the ultimate puts this slot in the place of another.
    bool IsReplacement(WeaponTypeAssignment weapon) const;
    // For the ultimate's button: how full it is, or how much is left.
    FixedNumber DisplayProgress() const;

    FastSignal<Entity&, bool> Activated;        // began, ended
    FastSignal<Entity&> FullyCharged;           // each time the charge fills up
    FastSignal<Entity&, bool> UltimateChanged;  // whether it can be used now

    bool GetSwappedWeaponAbility(WeaponTypeAssignment weapon,
                                 const AbilityTemplate*& ability) override;
    bool GetSwappedWeaponModifiers(WeaponTypeAssignment weapon,
                                   Ref<ValueModifiers>& modifiers) override;
    YesNoAuto CanUseWeapon(WeaponTypeAssignment weapon) override;
    bool UseWeapon(WeaponTypeAssignment weapon, FVector target, int startedFrame) override;
    // While an ultimate is active, no weapon can be held any more; one that is can be let go.
    bool StartUsingWeapon(WeaponTypeAssignment) override { return active_; }

  private:
    FixedNumber Modified(const Box<ModifiableValue>& value) const;
    Ref<ValueModifiers> ActiveModifiers() const;
    bool HasUseLimit() const { return usesAtActivate_ > 0; }
    void RestoreChargeOfDiedHero();
    void OnProducedDamage(CastData& cast, CastDataTarget& target);
    void OnReceivedDamage(CastData& cast, CastDataTarget& target);

    const EntityUltimateConfig* ultimate_ = nullptr;
    const UltimateChargeConfig* charging_ = nullptr;
    FixedNumber charge_;
    FixedNumber maxCharge_;
    bool active_ = false;
    FixedNumber activeTimeLeft_;
    int usesLeft_ = 0;
    int usesAtActivate_ = 0;
    FixedNumber cooldownLeft_;
    FixedNumber cooldownAtActivate_;
};

}  // namespace grindle
