// The weapon slots of EntityAbilities.
#include "config/gameplay/abilities.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_gear_outfit.h"
#include "simulation/entities/entity_position.h"

namespace grindle {

// A plug-in may answer with no ability at all. The flag tells that apart from no answer, so the
// gear is not asked when a slot was emptied on purpose.
const AbilityTemplate* EntityAbilities::GetCurrentWeaponAbility(WeaponTypeAssignment weapon) const {
    const AbilityTemplate* ability = nullptr;
    const bool swapped = weaponPlugins_.Ask([&](IAbilityWeaponPlugin& plugin) {
        return plugin.GetSwappedWeaponAbility(weapon, ability);
    });
    return swapped ? ability : entity->Gear->GetBaseWeaponAbility(weapon);
}

Ref<ValueModifiers> EntityAbilities::GetCurrentWeaponModifiers(WeaponTypeAssignment weapon) const {
    // Starts with the entity's own modifiers, which stand if no plug-in answers; the result of Ask
    // is therefore not needed.
    Ref<ValueModifiers> modifiers = entity->Modifiers;
    weaponPlugins_.Ask([&](IAbilityWeaponPlugin& plugin) {
        return plugin.GetSwappedWeaponModifiers(weapon, modifiers);
    });
    return modifiers;
}

bool EntityAbilities::CanUseWeapon(WeaponTypeAssignment weapon) const {
    // The lock is checked before the plug-ins, so none of them can allow a use while it is held.
    if (weapon == WeaponTypeAssignment::None || UseLock.IsLocked()) return false;
    YesNoAuto answer = YesNoAuto::Auto;
    weaponPlugins_.Ask([&](IAbilityWeaponPlugin& plugin) {
        answer = plugin.CanUseWeapon(weapon);
        // Auto passes the question on. The first yes or no stops the asking, so a later plug-in
        // cannot overwrite it.
        return answer != YesNoAuto::Auto;
    });
    if (answer != YesNoAuto::Auto) return answer == YesNoAuto::Yes;
    return CanStartAbility(GetCurrentWeaponAbility(weapon));
}

bool EntityAbilities::UseWeapon(WeaponTypeAssignment weapon, FVector target, int startedFrame) {
    if (weapon == WeaponTypeAssignment::None || UseLock.IsLocked()) return false;
    const bool taken = weaponPlugins_.Ask([&](IAbilityWeaponPlugin& plugin) {
        return plugin.UseWeapon(weapon, target, startedFrame);
    });
    // True means that a plug-in dealt with the use, not that an ability started; an ultimate also
    // returns it for a weapon that was not ready.
    if (taken) return true;
    const AbilityTemplate* ability = GetCurrentWeaponAbility(weapon);
    if (!ability) return false;
    // The time is noted before StartAbility, so it moves even when the ability is refused.
    LastWeaponStartedTime = World->Time();
    return StartAbility(*ability, target, Modifiers(), startedFrame, weapon);
}

void EntityAbilities::StartUsingWeapon(WeaponTypeAssignment weapon) {
    if (weapon == WeaponTypeAssignment::None) return;
    const bool taken = weaponPlugins_.Ask(
        [&](IAbilityWeaponPlugin& plugin) { return plugin.StartUsingWeapon(weapon); });
    // If a plug-in took the slot there is no ability to hold, and no state is marked.
    const AbilityTemplate* ability = taken ? nullptr : GetCurrentWeaponAbility(weapon);
    if (ability) StartUsingAbility(*ability, weapon);
}

void EntityAbilities::StopUsingWeapon(WeaponTypeAssignment weapon) {
    if (weapon == WeaponTypeAssignment::None) return;
    // Abilities that were held with this slot are let go, whatever has taken the slot over since.
    // One that charges by now fires when its effect hears of it.
    for (size_t i = 0; i < states_.size(); ++i) {
        // Going by index matters because StopHolding dispatches a signal: a handler that adds to
        // the states could upset an iterator, but not an index.
        AbilityState& state = *states_[i];
        if (state.HeldWith == weapon && !state.IsCharging()) StopHolding(state);
    }
    const bool taken = weaponPlugins_.Ask(
        [&](IAbilityWeaponPlugin& plugin) { return plugin.StopUsingWeapon(weapon); });
    // The time is noted only when a plug-in handled the release.
    if (taken) LastWeaponStartedTime = World->Time();
}

void EntityAbilities::StartUsingAbility(const AbilityTemplate& ability,
                                        WeaponTypeAssignment weapon) {
    AbilityState& state = GetState(ability);
    // A repeated press changes nothing: the ability stays tied to the slot that first held it, and
    // no second signal goes out.
    if (state.HoldingDown) return;
    state.HoldingDown = true;
    state.HeldWith = weapon;
    AbilityUsingChanged.TryDispatch(ability, true);
}

void EntityAbilities::StopHolding(AbilityState& state) {
    // Cleared before the dispatch, so a handler that stops the same slot again does not find this
    // state and signal twice. HoldingDown, in contrast, is still true while handlers run.
    state.HeldWith = WeaponTypeAssignment::None;
    if (!state.HoldingDown) return;
    AbilityUsingChanged.TryDispatch(state.Template, false);
    state.HoldingDown = false;
}

const AbilityTemplate* EntityAbilities::LastStartedWith(WeaponTypeAssignment weapon) const {
    const auto found =
        std::ranges::find(lastStarted_, weapon, [](auto& entry) { return entry.first; });
    // Null means that no entry exists for this slot.
    return found == lastStarted_.end() ? nullptr : found->second;
}

void EntityAbilities::SetActiveAimingWeapon(WeaponTypeAssignment weapon) {
    // Without this check, setting the same weapon again would signal a change that did not happen.
    if (weapon == activeAimingWeapon_) return;
    // The old factor has to go before a new one is taken, or they would multiply: 0.8 and 0.5
    // would slow the hero to 0.4.
    aimMoveSpeedToken_.Release();
    const WeaponTypeAssignment previous = std::exchange(activeAimingWeapon_, weapon);
    // The gear's own ability decides how fast the hero walks, also while another is swapped in.
    if (const AbilityTemplate* base = entity->Gear->GetBaseWeaponAbility(weapon)) {
        const FixedNumber speed =
            ValueModifierUtils::GetModified(base->aimWalkSpeedMulti, &Modifiers(), 1);
        // A factor of one changes nothing, so no token is taken for it.
        if (speed != FixedNumber::One) {
            aimMoveSpeedToken_ = entity->Positioning->SpeedModifiers.Multiply(speed);
        }
    }
    // Sent last, so that handlers find the new weapon and walking speed in place. It passes the
    // ability now in the slot, which may be a swapped one, unlike the base ability used for the
    // speed.
    ActiveAimingWeaponChanged.TryDispatch(GetCurrentWeaponAbility(weapon), previous, weapon);
}

std::pair<EntityAbilities::AimingUltimateWeaponState, const AbilityTemplate*>
EntityAbilities::GetAimingUltimateWeaponState(WeaponTypeAssignment previous,
                                              WeaponTypeAssignment current) const {
    constexpr auto kUltimate = WeaponTypeAssignment::Ultimate;
    const AbilityTemplate* ability = GetCurrentWeaponAbility(kUltimate);
    if (current == kUltimate) {
        // Start may carry a null ability, whereas Stop is reported only with one. Going from the
        // ultimate slot to another gives Stop; a change between two other slots gives None.
        if (entity->UltimateCharge) return {AimingUltimateWeaponState::Start, ability};
    } else if (previous == kUltimate && ability) {
        return {AimingUltimateWeaponState::Stop, ability};
    }
    return {AimingUltimateWeaponState::None, nullptr};
}

}  // namespace grindle
