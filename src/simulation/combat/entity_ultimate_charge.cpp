/*
 * Turns damage, healing and passing time into charge, and spends a full charge on an ultimate that
 * lasts for a time, for a number of uses, or just for the call that activates it. Signals from
 * EntityAbilities and Tick feed the charge, while the plug-in methods answer for the weapon slots
 * as long as the ultimate runs. The charge stays full during the run and drops to zero at its end,
 * and the ultimate's modifiers rely on that. The cooldown is set on activation but counts down
 * only once the ultimate is no longer active.
 */
#include "simulation/combat/entity_ultimate_charge.h"

#include <algorithm>

#include "config/gameplay/abilities.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/rules/cards.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/core/world_errors.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_gear_outfit.h"
#include "simulation/entities/world_entities.h"
#include "simulation/players/world_player.h"

namespace grindle {

void EntityUltimateCharge::SetParent(Entity&) {
    ultimate_ = entity->Gear->GetUltimateConfigFromWeapon(0);
    // An ultimate's own charging rules take the place of the general gameplay ones.
    charging_ = ultimate_ && ultimate_->ultimateChargeOverride
                    ? ultimate_->ultimateChargeOverride.Get()
                    : Setup->Gameplay.ultimateCharge.Get();
    if (!ultimate_ || !charging_) {
        throw KavoException(WorldErrorCodes::UltimateCharge,
                            "No ultimate, or nothing that charges it: " + ToString());
    }
    ChargeSpeedMultiplier.StartTrackModifiableValue(entity->Gear->GetUltimateChargeSpeed(),
                                                    Modifiers());
    // The floor of one keeps an empty charge from counting as full and keeps DisplayProgress from
    // dividing by zero. Modifiers are applied once here, so later changes to them do not move the
    // maximum.
    maxCharge_ = FixedMath::Max(FixedNumber::One, Modified(charging_->total));
    EntityAbilities& abilities = *entity->Abilities;
    abilities.RegisterWeaponPlugin(*this, nullptr, false);
    abilities.PostProducedDamage.Add(Bind<&EntityUltimateCharge::OnProducedDamage>(this));
    // What children produce goes through the same handler and so charges this entity.
    abilities.ChildPostProducedDamage.Add(Bind<&EntityUltimateCharge::OnProducedDamage>(this));
    abilities.PostReceiveDamage.Add(Bind<&EntityUltimateCharge::OnReceivedDamage>(this));
    // This comes after the maximum is set, because SetCharge compares against it.
    RestoreChargeOfDiedHero();
}

void EntityUltimateCharge::RestoreChargeOfDiedHero() {
    WorldPlayer& owner = entity->Owner;
    // The stored charge goes to an entity without a parent and of the same template as the one
    // that died; otherwise it stays with the owner.
    if (entity->Parent() || owner.DiedHeroUltimate <= 0 ||
        GetEntity(owner.DiedHeroTO) != &Template()) {
        return;
    }
    // The exchange empties the store, so the charge is handed out once. With 80 stored and a ratio
    // of 0.5, the new hero starts at 40.
    SetCharge(std::exchange(owner.DiedHeroUltimate, FixedNumber::Zero) *
              FixedNumber::FromTwoDecimal(Setup->Ruleset.keepUltimateOnDeathRatio2dp));
}

void EntityUltimateCharge::OnRemoved() {
    // An ultimate that was running leaves as much charge as was left of it.
    const FixedNumber kept = active_ ? maxCharge_ * DisplayProgress() : charge_;
    // Other entities of the same owner must not overwrite the main one's charge. For a running
    // ultimate with a maximum of 100 and 3 of 10 seconds left, 30 is stored.
    if (entity->IsOwnersMainEntity()) entity->Owner.DiedHeroUltimate = kept;
    ChargeSpeedMultiplier.StopTrackModifiableValue();
}

FixedNumber EntityUltimateCharge::Modified(const Box<ModifiableValue>& value) const {
    return ValueModifierUtils::GetModified(value, &Modifiers());
}

// --- Charging

bool EntityUltimateCharge::ChargingEnabled() const {
    // A multiplier of 0.01 or less counts as switched off, which stops AddCharge and makes
    // CanCharge false.
    return ChargeSpeedMultiplier.Value() > FixedNumber::FromTwoDecimal(1);
}

void EntityUltimateCharge::SetCharge(FixedNumber charge) {
    const bool wasFull = IsFullyCharged();
    charge_ = charge;
    // Dispatched only when the charge crosses the maximum, either way. With a maximum of 100,
    // going from 90 to 110 sends true, 110 to 120 sends nothing, and 120 to 0 sends false.
    if (IsFullyCharged() != wasFull) UltimateChanged.TryDispatch(*entity, !wasFull);
}

void EntityUltimateCharge::AddCharge(FixedNumber amount) {
    if (!ChargingEnabled()) return;
    const bool wasFull = IsFullyCharged();
    // The speed multiplier is applied here alone; a charge given to SetCharge is taken as it is.
    // UltimateChanged therefore goes out before FullyCharged.
    SetCharge(charge_ + amount * ChargeSpeedMultiplier.Value());
    if (IsFullyCharged() && !wasFull) FullyCharged.TryDispatch(*entity);
}

void EntityUltimateCharge::OnProducedDamage(CastData& cast, CastDataTarget& target) {
    // A cast without an output still counts; only an output that opts out is skipped.
    if (!CanCharge() || (cast.Output && !cast.Output->contributeToUltimate)) return;
    const FixedNumber damage = target.ProducedDamage;
    const bool friendly = target.Target->Team() == entity->Team();
    // Positive amounts are damage and negative ones healing. Hurting one's own team or healing
    // another earns nothing.
    if (damage > 0 && !friendly) {
        AddCharge(damage * Modified(charging_->chargePerDmg));
        if (target.Target->HealthWithShield() <= damage) {
            AddCharge(Modified(charging_->chargePerKill));
        }
    } else if (damage < 0 && friendly) {
        // Healing beyond what the target could take counts too: an amount of -30 with an overflow
        // of 10 charges as 40.
        AddCharge((-damage + target.OverflowDamage) * Modified(charging_->chargePerHeal));
    }
}

void EntityUltimateCharge::OnReceivedDamage(CastData&, CastDataTarget& target) {
    if (CanCharge() && target.ReceivedDamage > 0) {
        AddCharge(target.ReceivedDamage * Modified(charging_->chargePerDmgReceive));
    }
}

void EntityUltimateCharge::Tick() {
    const FixedNumber deltaTime = World->TickDeltaTime();
    if (active_) {
        activeTimeLeft_ -= deltaTime;
        // A duration of zero means no time limit, so the time left may go below zero without
        // ending anything.
        const bool timeIsUp = Modified(ultimate_->duration) > 0 && activeTimeLeft_ <= 0;
        if (timeIsUp || (HasUseLimit() && usesLeft_ <= 0)) Deactivate();
    } else if (cooldownLeft_ > 0) {
        // While the cooldown runs no time charge is added, not even in the tick that finishes it.
        cooldownLeft_ -= deltaTime;
    } else if (CanCharge()) {
        AddCharge(deltaTime * Modified(charging_->chargePerSecond));
    }
}

// --- Using it

bool EntityUltimateCharge::Activate() {
    if (!CanActivate()) return false;
    active_ = true;
    activeTimeLeft_ = Modified(ultimate_->duration);
    // The starting count is kept beside the remaining one because HasUseLimit and DisplayProgress
    // need it after uses are spent.
    usesLeft_ = usesAtActivate_ = FixedMath::RoundToInt(Modified(ultimate_->replaceAbilityCount));
    cooldownLeft_ = cooldownAtActivate_ = Modified(ultimate_->cooldown);
    // The charge is still full at this point, so ActiveModifiers includes the ultimate's own
    // modifiers for the triggered ability.
    if (const auto* trigger = entity->Gear->GetBaseWeaponAbility(ultimate_->triggerWeapon)) {
        entity->Abilities->StartAbility(*trigger, entity->Position() + entity->Facing(),
                                        *ActiveModifiers(), 0, ultimate_->triggerWeapon);
    }
    World->Entities->ProducedUltimate.Dispatch(*entity, 0);
    Activated.TryDispatch(*entity, true);
    const bool lasts = ultimate_->replaceWeaponFrom != WeaponTypeAssignment::None ||
                       Modified(ultimate_->duration) > 0;
    // With no weapon to replace and no duration the ultimate is over at once: listeners hear true
    // and then false within this call, and the charge is spent.
    if (!lasts) {
        active_ = false;
        Activated.TryDispatch(*entity, false);
        SetCharge(FixedNumber::Zero);
    }
    return true;
}

void EntityUltimateCharge::Deactivate() {
    // The charge goes first, so UltimateChanged is heard while Active is still true, and Activated
    // after it has turned false.
    SetCharge(FixedNumber::Zero);
    active_ = false;
    Activated.TryDispatch(*entity, false);
}

Ref<ValueModifiers> EntityUltimateCharge::ActiveModifiers() const {
    // Fullness decides, not activity, so these modifiers also apply before activation. They are
    // merged into a new set, which leaves the entity's own unchanged.
    if (!IsFullyCharged() || ultimate_->abilityMods.empty()) return entity->Modifiers;
    Ref<ValueModifiers> modifiers = World->lifetimes.Make<ValueModifiers>();
    modifiers->Add(*entity->Modifiers);
    modifiers->Add(ultimate_->abilityMods);
    return modifiers;
}

WeaponTypeAssignment EntityUltimateCharge::ActiveWeaponReplaceFrom() const {
    return active_ && IsFullyCharged() && (!HasUseLimit() || usesLeft_ > 0)
               ? ultimate_->replaceWeaponFrom
               : WeaponTypeAssignment::None;
}

WeaponTypeAssignment EntityUltimateCharge::TryGetSwappedWeapon(WeaponTypeAssignment weapon) const {
    // Getting the same slot back means there is no swap, and callers test for exactly that.
    if (weapon == WeaponTypeAssignment::None || !active_ || (HasUseLimit() && usesLeft_ <= 0)) {
        return weapon;
    }
    if (weapon == ultimate_->replaceWeaponFrom) return ultimate_->replaceWeaponTo;
    for (const auto& replacement : ultimate_->secondaryReplacements) {
        if (replacement->weaponFrom == weapon) return replacement->weaponTo;
    }
    return weapon;
}

bool EntityUltimateCharge::IsReplacement(WeaponTypeAssignment weapon) const {
    // Answers from the configuration alone, whether or not the ultimate is running. The target
    // slot of the main replacement counts only if it has a source slot.
    return (ultimate_->replaceWeaponFrom != WeaponTypeAssignment::None &&
            ultimate_->replaceWeaponTo == weapon) ||
           std::ranges::any_of(ultimate_->secondaryReplacements, [&](const auto& replacement) {
               return replacement->weaponTo == weapon;
           });
}

bool EntityUltimateCharge::GetSwappedWeaponAbility(WeaponTypeAssignment weapon,
                                                   const AbilityTemplate*& ability) {
    const WeaponTypeAssignment swapped = TryGetSwappedWeapon(weapon);
    if (swapped == weapon) return false;
    // The gear may have nothing in the swapped slot; returning true still settles the matter, and
    // the slot then has no ability.
    ability = entity->Gear->GetBaseWeaponAbility(swapped);
    return true;
}

bool EntityUltimateCharge::GetSwappedWeaponModifiers(WeaponTypeAssignment,
                                                     Ref<ValueModifiers>& modifiers) {
    if (!IsFullyCharged() || ultimate_->abilityMods.empty()) return false;
    modifiers = ActiveModifiers();
    return true;
}

YesNoAuto EntityUltimateCharge::CanUseWeapon(WeaponTypeAssignment weapon) {
    return weapon == WeaponTypeAssignment::StartUltimate && CanCharge() ? YesNoAuto::Yes
                                                                        : YesNoAuto::Auto;
}

bool EntityUltimateCharge::UseWeapon(WeaponTypeAssignment weapon, FVector target,
                                     int startedFrame) {
    if (weapon == WeaponTypeAssignment::StartUltimate) {
        // The slot counts as handled even when Activate refuses, so nothing else gets to act on
        // it.
        Activate();
        return true;
    }
    const WeaponTypeAssignment swapped = TryGetSwappedWeapon(weapon);
    if (swapped == weapon || swapped == WeaponTypeAssignment::None) return false;
    const AbilityTemplate* ability = entity->Gear->GetBaseWeaponAbility(swapped);
    // An empty replacement still blocks the original weapon from firing.
    if (!ability) return true;
    // A second use may arrive at once over a shaky line, when the weapon is not ready for it.
    const bool isUsed = entity->Abilities->StartAbility(*ability, target, *ActiveModifiers(),
                                                        startedFrame, swapped);
    // A use is taken off only if the ability started, and the last one ends the ultimate right
    // here without waiting for Tick.
    if (isUsed && HasUseLimit() && --usesLeft_ <= 0) Deactivate();
    return true;
}

FixedNumber EntityUltimateCharge::DisplayProgress() const {
    if (active_) {
        const FixedNumber duration = Modified(ultimate_->duration);
        FixedNumber left = duration > 0 ? activeTimeLeft_ / duration : FixedNumber::One;
        if (HasUseLimit()) {
            // The scarcer limit is shown: 4 of 10 seconds and 1 of 2 uses give 0.4. Without a
            // duration the uses alone decide.
            left = FixedMath::Min(left, FixedNumber::FromInt(usesLeft_) / usesAtActivate_);
        }
        return IsFullyCharged() ? FixedMath::Clamp01(left) : FixedNumber::Zero;
    }
    // The cooldown is shown, falling from 1 towards 0, only after an ultimate with exactly one
    // use. The divisor is above zero because the remaining time started from it.
    if (cooldownLeft_ > 0 && usesAtActivate_ == 1) {
        return cooldownLeft_ / cooldownAtActivate_;
    }
    return FixedMath::Clamp01(charge_ / maxCharge_);
}

}  // namespace grindle
