/*
 * Declares three entity effects that alter weapon slots, each driven by its own settings template.
 * Two of them are also weapon plugins, entered with the carrier's abilities when the effect gets
 * its parent. The third needs no plugin calls and does its work in Tick.
 */
#pragma once

#include "config/gameplay/effects_weapons.h"
#include "simulation/combat/weapon_plugin.h"
#include "simulation/effects/entity_effect.h"

namespace grindle {

class AbilityState;

// Lets weapon slots stand in for others.
class SwitchWeaponControlEffect : public AbstractEntityEffect<SwitchWeaponControlEffectTemplate>,
                                  public IAbilityWeaponPlugin {
  public:
    using AbstractEntityEffect::AbstractEntityEffect;
    const char* Name() const override { return "SwitchWeaponControlEffect"; }
    void SetParent(EffectGroup& group) override;
    void End() override;

    // On false, ability is not written. On true it may still be null, when the swapped-in slot has
    // no ability.
    bool GetSwappedWeaponAbility(WeaponTypeAssignment weapon,
                                 const AbilityTemplate*& ability) override;
    bool UseWeapon(WeaponTypeAssignment weapon, FVector target, int startedFrame) override;
    bool StartUsingWeapon(WeaponTypeAssignment weapon) override;
    bool StopUsingWeapon(WeaponTypeAssignment weapon) override;

  private:
    // Returns the given weapon itself if no replacement applies, so comparing the two tells
    // whether there was a swap.
    WeaponTypeAssignment TryGetSwappedWeapon(WeaponTypeAssignment weapon) const;
};

// Swaps two effects at each use of a weapon that is ready. Stays for the carrier's life.
class TogglePassiveWeaponEffect : public AbstractEntityEffect<ToggleWeaponPassiveTemplate>,
                                  public IAbilityWeaponPlugin {
  public:
    using AbstractEntityEffect::AbstractEntityEffect;
    const char* Name() const override { return "TogglePassiveWeaponEffect"; }
    void SetParent(EffectGroup& group) override;
    bool UseWeapon(WeaponTypeAssignment weapon, FVector target, int startedFrame) override;

  private:
    void OnToggleWeapon();
    // The effect that is on now. Null before the first toggle, and also while the current phase
    // has no effect.
    const EffectTemplate* active_ = nullptr;
};

// Makes weapons cool down together.
class LinkWeaponCooldownsEffect : public AbstractEntityEffect<LinkWeaponCooldownsEffectTemplate> {
  public:
    using AbstractEntityEffect::AbstractEntityEffect;
    const char* Name() const override { return "LinkWeaponCooldownsEffect"; }
    void SetParent(EffectGroup& group) override;
    void Tick() override;

  private:
    // Not owned. Filled in SetParent with the linked weapons that have an ability.
    List<AbilityState*> states_;
};

}  // namespace grindle
