/*
 * Charges a weapon through steps that can each name another weapon to fire. Holding adds heat in
 * Tick, Charge finds the highest step reached, and OnRelease fires it, whether it is called for a
 * let-go, a tap or a step that triggers itself. A shot with a cooldown sets the heat to full and
 * lets it run down over that cooldown, and no new charge starts before it is gone.
 */
#include "simulation/effects/charge_up_weapon_switch_effect.h"

#include "config/gameplay/abilities.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity_character_input.h"
#include "simulation/entities/entity_gear_outfit.h"

namespace grindle {

void ChargeUpWeaponSwitchEffect::SetParent(EffectGroup& group) {
    AbstractEntityEffect::SetParent(group);
    const auto& steps = settings.chargeSteps;
    // The last step's threshold serves as the full charge, so the steps must be sorted by rising
    // charge.
    charge_.Start(*entity, settings.weaponFrom,
                  steps.empty() ? FixedNumber::Zero : GetModified(steps.back()->fromCharge));
    entity->Abilities->RegisterWeaponPlugin(*this, &group, false);
}

void ChargeUpWeaponSwitchEffect::End() {
    entity->Abilities->UnRegisterWeaponPlugin(*this);
    charge_.End();
}

const AbilityTemplate* ChargeUpWeaponSwitchEffect::StepAbility() const {
    return step_ ? entity->Gear->GetBaseWeaponAbility(step_->weaponTo) : nullptr;
}

Ref<ValueModifiers> ChargeUpWeaponSwitchEffect::ChargedModifiers() const {
    // The effect's own modifiers are the base where it has them, and the entity's otherwise.
    const ValueModifiers& base = Modifiers() ? *Modifiers() : *entity->Modifiers;
    // Tick does not cap the heat, so a long hold goes past full: heat 3 of 2 would be 1.5 and is
    // cut to 1.
    return charge_.ModifiersFor(FixedMath::Clamp01(charge_.Fraction()), base,
                                settings.chargeUpMods);
}

// --- Charging

void ChargeUpWeaponSwitchEffect::StartHolding() {
    // Set even when the charge cannot start yet, so that Tick tries again each frame until the
    // heat has run down.
    wasHoldingDown_ = true;
    AbilityState& state = charge_.State();
    if (state.HoldingDown || state.Heat > 0) return;
    state.Heat = FixedNumber::Zero;
    state.HoldingDown = true;
}

void ChargeUpWeaponSwitchEffect::Tick() {
    AbilityState& state = charge_.State();
    const FixedNumber deltaTime = World->TickDeltaTime();
    // While this returns true no charge builds up, and any that was there is lost.
    if (state.TickCooldowns(deltaTime * entity->Abilities->CastSpeedMultiplier)) {
        state.Heat = FixedNumber::Zero;
    } else if (state.HoldingDown) {
        state.Heat += deltaTime;
        Charge();
    } else if (state.Heat > 0) {
        const FixedNumber rate = recovery_ > 0 ? recovery_ : FixedNumber::One;
        state.Heat = FixedMath::Max(FixedNumber::Zero, state.Heat - deltaTime * rate);
    }
    if (wasHoldingDown_ && !state.HoldingDown) StartHolding();
    charge_.ShowVfx(step_ ? &step_->chargingVfx : nullptr);
}

void ChargeUpWeaponSwitchEffect::Charge() {
    const auto& steps = settings.chargeSteps;
    // From the highest step down: with thresholds 0.5, 1 and 2, a heat of 1.2 takes the second.
    for (size_t i = steps.size(); i-- > 0;) {
        if (GetModified(steps[i]->fromCharge) <= charge_.State().Heat) {
            return TakeStep(steps[i].Get());
        }
    }
    step_ = nullptr;
}

void ChargeUpWeaponSwitchEffect::TakeStep(const ChargeUpWeaponStep* step) {
    // The exchange returns the step held before, so isNew is true only when the step changes. The
    // aim is then pulled in once to the new ability's reach, and never pushed out.
    const bool isNew = std::exchange(step_, step) != step;
    const AbilityTemplate* ability = StepAbility();
    if (isNew && ability && entity->ControlInput) {
        FixedNumber& aim = entity->ControlInput->AimingDistance;
        aim = FixedMath::Min(aim, GetModified(ability->distance));
    }
    // Must come last, since the release can fire the step and clear step_.
    if (step->autoTrigger) OnRelease();
}

// --- Shots

void ChargeUpWeaponSwitchEffect::OnRelease() {
    // Forgotten on release, so that after a step has triggered itself Tick does not begin another
    // charge while the button stays down.
    wasHoldingDown_ = false;
    AbilityState& state = charge_.State();
    if (!state.HoldingDown || !state.ReadyToFire(true)) return;
    state.HoldingDown = false;
    if (charge_.MayFire()) {
        Fire();
        if (entity->ControlInput) {
            entity->ControlInput->ActiveAimingWeapon = WeaponTypeAssignment::None;
        }
    } else {
        state.Heat = FixedNumber::Zero;
    }
    // Cleared only after Fire, which takes the ability, the modifiers and the effects from the
    // step.
    step_ = nullptr;
}

void ChargeUpWeaponSwitchEffect::Fire() {
    AbilityState& state = charge_.State();
    // The slot's own cooldown stands in when the step has no ability to fire.
    FixedNumber cooldown = state.Cooldown();
    Ref<CastData> shot;
    if (const AbilityTemplate* ability = StepAbility()) {
        cooldown = GetModified(ability->cooldown);
        shot = charge_.Fire(*ability, *ChargedModifiers());
    }
    if (step_) {
        entity->Visual->OneShotVfxFired.TryDispatch({.VfxGroups = &step_->shootVfx, .Cast = shot});
    }
    // Turns away zero before it is divided by.
    if (cooldown <= 0) return;
    // Makes the heat last exactly as long as the cooldown: a full charge of 2 and a cooldown of 4
    // give 0.5 a second, so the heat of 2 is gone after 4 seconds.
    recovery_ = charge_.FullCharge() / cooldown;
    state.Heat = charge_.FullCharge();
}

// --- The weapon slot

bool ChargeUpWeaponSwitchEffect::GetSwappedWeaponAbility(WeaponTypeAssignment weapon,
                                                         const AbilityTemplate*& ability) {
    if (!charge_.Takes(weapon)) return false;
    ability = step_ ? StepAbility() : &charge_.Ability();
    return true;
}

bool ChargeUpWeaponSwitchEffect::GetSwappedWeaponModifiers(WeaponTypeAssignment weapon,
                                                           Ref<ValueModifiers>& modifiers) {
    if (!charge_.Takes(weapon)) return false;
    modifiers = ChargedModifiers();
    return true;
}

// The weapon cannot be used while it cools down after a shot.
YesNoAuto ChargeUpWeaponSwitchEffect::CanUseWeapon(WeaponTypeAssignment weapon) {
    const bool cools = charge_.Takes(weapon) && !charge_.State().HoldingDown;
    return cools && charge_.State().Heat > 0 ? YesNoAuto::No : YesNoAuto::Auto;
}

bool ChargeUpWeaponSwitchEffect::UseWeapon(WeaponTypeAssignment weapon, FVector, int) {
    if (!charge_.Takes(weapon)) return false;
    if (charge_.State().Heat > 0) return true;
    // A release does nothing unless the weapon is held, so a tap starts a hold and ends it in the
    // same call.
    StartHolding();
    const auto& steps = settings.chargeSteps;
    // Set by hand, because at zero heat Charge might not have reached any step.
    step_ = steps.empty() ? nullptr : steps.front().Get();  // a tap fires the first
    OnRelease();
    return true;
}

bool ChargeUpWeaponSwitchEffect::StartUsingWeapon(WeaponTypeAssignment weapon) {
    if (!charge_.IsOwn(weapon)) return false;
    StartHolding();
    return true;
}

bool ChargeUpWeaponSwitchEffect::StopUsingWeapon(WeaponTypeAssignment weapon) {
    if (!charge_.IsOwn(weapon)) return false;
    OnRelease();
    return true;
}

}  // namespace grindle
