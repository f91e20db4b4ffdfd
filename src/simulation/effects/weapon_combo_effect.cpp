/*
 * Replaces the ability of one weapon slot by the next step of a list each time it is used. index_
 * holds the step: -1 stands for the slot's own ability, 0 and up for the list. UseWeapon starts
 * the step and moves on, and Tick goes back to the beginning when the window has passed. Damage is
 * timed as well, so that a use without any can fall back to the slot's own ability.
 */
#include "simulation/effects/weapon_combo_effect.h"

#include <algorithm>

#include "config/gameplay/abilities.h"
#include "simulation/combat/ability_state.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/entity_ultimate_charge.h"
#include "simulation/core/world.h"
#include "simulation/core/world_errors.h"
#include "simulation/effects/combo_counter_effect.h"
#include "simulation/entities/entity_gear_outfit.h"

namespace grindle {

void WeaponAbilitySwitchComboEffect::SetParent(EffectGroup& group) {
    AbstractEntityEffect::SetParent(group);
    Reset();
    base_ = entity->Gear->GetBaseWeaponAbility(settings.switchFromWeapon);
    for (const AbilityTemplate* ability : settings.abilityList()) {
        if (ability) entity->Abilities->GetState(*ability);
    }
    entity->Abilities->PostProducedDamage.Add(
        Bind<&WeaponAbilitySwitchComboEffect::OnPostProducedDamage>(this));
    entity->Abilities->RegisterWeaponPlugin(*this, &group, false);
}

void WeaponAbilitySwitchComboEffect::End() {
    entity->Abilities->PostProducedDamage.Remove(
        Bind<&WeaponAbilitySwitchComboEffect::OnPostProducedDamage>(this));
    entity->Abilities->UnRegisterWeaponPlugin(*this);
}

void WeaponAbilitySwitchComboEffect::Tick() {
    if (index_ >= 0 && World->Time() > comboEndTime_) Reset();
}

bool WeaponAbilitySwitchComboEffect::Takes(WeaponTypeAssignment weapon) const {
    const bool ultimate = entity->UltimateCharge && entity->UltimateCharge->Active();
    // Every weapon call except holding and letting go asks this first, so the swap and the use
    // agree on when the combo applies.
    return weapon == settings.switchFromWeapon && (settings.canUseInUltimate || !ultimate) &&
           ComboCounterUtils::ConditionPasses(*entity, settings.comboCounterCondition.Get());
}

const AbilityTemplate* WeaponAbilitySwitchComboEffect::CurrentAbility() const {
    const auto& list = settings.abilityList();
    const bool inList = index_ >= 0 && index_ < static_cast<int>(list.size());
    // With three abilities, 0 to 2 give an entry and -1 gives base_. An entry may be null, which
    // UseWeapon checks.
    return inList ? list[static_cast<size_t>(index_)] : base_;
}

// The last blow may have been chosen by other effects, and has to be over before the next one.
const AbilityTemplate* WeaponAbilitySwitchComboEffect::LastAbility() const {
    const auto* last = entity->Abilities->LastStartedWith(settings.switchFromWeapon);
    return last ? last : base_;
}

bool WeaponAbilitySwitchComboEffect::GetSwappedWeaponAbility(WeaponTypeAssignment weapon,
                                                             const AbilityTemplate*& ability) {
    if (!Takes(weapon)) return false;
    ability = CurrentAbility();
    return true;
}

YesNoAuto WeaponAbilitySwitchComboEffect::CanUseWeapon(WeaponTypeAssignment weapon) {
    const bool refused = Takes(weapon) && !entity->Abilities->CanStartAbility(LastAbility());
    // The combo can forbid a use but does not promise one, hence Auto and not Yes.
    return refused ? YesNoAuto::No : YesNoAuto::Auto;
}

bool WeaponAbilitySwitchComboEffect::UseWeapon(WeaponTypeAssignment weapon, FVector,
                                               int startedFrame) {
    if (!Takes(weapon)) return false;
    // True although nothing starts: false is kept for a weapon that is not taken and for a start
    // that fails.
    if (!entity->Abilities->CanStartAbility(LastAbility())) return true;
    const AbilityTemplate* next = CurrentAbility();
    if (!next) {
        Logger::Error(WorldErrorCodes::Effects, "Couldn't get a valid current combo ability.",
                      index_);
        return true;
    }
    // A miss breaks the row of blows, though the count goes on.
    const bool missed = lastDamageTime_ < lastUsedTime_;
    // Used at 10 with the last damage at 9 is a miss. Damage at the very time of use is not.
    if (settings.onlyMoveOnIfCauseDamage && missed && base_) next = base_;
    // Has to come before StartAbility, so that the next ability starts with the wait of the last
    // one.
    WaitFor(*LastAbility(), *next);
    if (!entity->Abilities->StartAbility(*next, entity->Position(), *entity->Modifiers,
                                         startedFrame, weapon)) {
        return false;
    }
    // Only a successful start moves on; after a failed one the step and its window stay as they
    // were.
    MoveOn();
    // Sent after the move: 0 means the slot's own ability comes next, 1 the first of the list.
    Changed.TryDispatch(*this, index_ + 1);
    lastUsedTime_ = World->Time();
    return true;
}

// The next blow is ready when the last one is over: whoever strikes early pays that back, too, and
// no message counts as sent before that moment.
void WeaponAbilitySwitchComboEffect::WaitFor(const AbilityTemplate& last,
                                             const AbilityTemplate& next) const {
    const AbilityState& before = entity->Abilities->GetState(last);
    AbilityState& state = entity->Abilities->GetState(next);
    // The later frame wins, so a wait is never shortened: 120 before and 100 here gives 120.
    state.ReadySinceFrame = std::max(state.ReadySinceFrame, before.ReadySinceFrame);
    // With a charge left the last ability is ready, and its cooldown only refills charges. Without
    // one, 0.4 left there becomes at least 0.4 here.
    if (before.ChargedCount < 1) {
        state.CooldownLeft = std::max(state.CooldownLeft, before.CooldownLeft);
    }
}

void WeaponAbilitySwitchComboEffect::MoveOn() {
    comboEndTime_ = World->Time() + FixedNumber::FromTwoDecimal(settings.windowToNextAbility2dp);
    // A list of two goes from -1 to 0 and 1; the next step would be 2, so it starts over.
    if (++index_ >= static_cast<int>(settings.abilityList().size())) Reset();
}

void WeaponAbilitySwitchComboEffect::OnPostProducedDamage(CastData& cast, CastDataTarget&) {
    // MoveOn has already passed the blow that lands, so the last ability counts as well as the
    // current one. Both can be null, and a cast without an ability must not match them.
    if (cast.Ability && (cast.Ability == CurrentAbility() || cast.Ability == LastAbility())) {
        lastDamageTime_ = World->Time();
    }
}

}  // namespace grindle
