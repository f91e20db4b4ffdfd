/*
 * Changes what a carrier's weapon slots do by working on its Abilities, Effects and Gear. The slot
 * swap and the passive toggle register themselves as weapon plugins in SetParent, and their bool
 * results say whether a slot was swapped. The cooldown link is no plugin: it collects ability
 * states once in SetParent and evens them out in Tick. The base SetParent runs first in all three.
 */
#include "simulation/effects/weapon_slot_effects.h"

#include "config/gameplay/abilities.h"
#include "config/gameplay/gear.h"
#include "simulation/combat/ability_state.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity_gear_outfit.h"

namespace grindle {

void SwitchWeaponControlEffect::SetParent(EffectGroup& group) {
    AbstractEntityEffect::SetParent(group);
    entity->Abilities->RegisterWeaponPlugin(*this, &group, true);
}
void SwitchWeaponControlEffect::End() {
    entity->Abilities->UnRegisterWeaponPlugin(*this);
}

// The first matching replacement wins and its result is not looked up again: with A to B and B to
// C, slot A gives B. An unmatched slot comes back unchanged, which the callers read as "not
// swapped".
WeaponTypeAssignment SwitchWeaponControlEffect::TryGetSwappedWeapon(
    WeaponTypeAssignment weapon) const {
    for (const auto& replacement : settings.replacements) {
        if (weapon != WeaponTypeAssignment::None && replacement->weaponFrom == weapon) {
            return replacement->weaponTo;
        }
    }
    return weapon;
}

bool SwitchWeaponControlEffect::GetSwappedWeaponAbility(WeaponTypeAssignment weapon,
                                                        const AbilityTemplate*& ability) {
    const WeaponTypeAssignment swapped = TryGetSwappedWeapon(weapon);
    // A replacement that maps a slot to itself also counts as no swap, and ability is left
    // untouched.
    if (swapped == weapon) return false;
    ability = entity->Gear->GetBaseWeaponAbility(swapped);
    return true;
}

bool SwitchWeaponControlEffect::UseWeapon(WeaponTypeAssignment weapon, FVector target,
                                          int startedFrame) {
    const AbilityTemplate* ability = nullptr;
    if (!GetSwappedWeaponAbility(weapon, ability)) return false;
    // A swapped-in slot may have no ability. Nothing starts then, but the result is still true
    // because the slot was swapped.
    if (ability) {
        entity->Abilities->StartAbility(*ability, target, *entity->Modifiers, startedFrame,
                                        TryGetSwappedWeapon(weapon));
    }
    return true;
}

bool SwitchWeaponControlEffect::StartUsingWeapon(WeaponTypeAssignment weapon) {
    const AbilityTemplate* ability = nullptr;
    const bool swapped = GetSwappedWeaponAbility(weapon, ability);
    if (ability) entity->Abilities->StartUsingAbility(*ability, weapon);
    return swapped;
}

// Nothing is stopped here; the result only tells whether the slot is swapped.
bool SwitchWeaponControlEffect::StopUsingWeapon(WeaponTypeAssignment weapon) {
    return TryGetSwappedWeapon(weapon) != weapon;
}

void TogglePassiveWeaponEffect::SetParent(EffectGroup& group) {
    AbstractEntityEffect::SetParent(group);
    entity->Abilities->RegisterWeaponPlugin(*this, &group, false);
    // active_ is still null here, so this first toggle switches on the initial effect.
    OnToggleWeapon();
}

// A weapon that is used before it is ready swaps nothing.
bool TogglePassiveWeaponEffect::UseWeapon(WeaponTypeAssignment weapon, FVector, int) {
    if (weapon == settings.onWeaponUse && entity->Abilities->CanUseWeapon(weapon)) OnToggleWeapon();
    // False even after a toggle, since this plugin only watches the use and replaces no ability.
    return false;
}

// With effects A (initial) and B (other), the calls give A, B, A and so on. Either template may be
// null, which makes that phase one without an effect. The old effect goes before the new one is
// added.
void TogglePassiveWeaponEffect::OnToggleWeapon() {
    const EffectTemplate* initial = settings.initialEffect();
    const EffectTemplate* next = active_ == initial ? settings.otherEffect() : initial;
    if (active_) entity->Effects->RemoveEffect(*active_);
    active_ = next;
    if (active_) entity->Effects->Add(*active_, entity, Modifiers(), nullptr);
}

void LinkWeaponCooldownsEffect::SetParent(EffectGroup& group) {
    AbstractEntityEffect::SetParent(group);
    for (WeaponTypeAssignment weapon : settings.weapons) {
        if (const AbilityTemplate* ability = entity->Gear->GetBaseWeaponAbility(weapon)) {
            // The addresses are kept from tick to tick, so the states have to stay where they are.
            states_.push_back(&entity->Abilities->GetState(*ability));
        }
    }
}

void LinkWeaponCooldownsEffect::Tick() {
    FixedNumber longest;
    for (const AbilityState* state : states_) {
        longest = FixedMath::Max(longest, state->CooldownLeft);
    }
    if (longest <= 0) return;
    // Cooldowns of 2, 0 and 5 all become 5. A state is only ever raised, so the linked weapons
    // become ready together.
    for (AbilityState* state : states_) state->CooldownLeft = longest;
}

}  // namespace grindle
