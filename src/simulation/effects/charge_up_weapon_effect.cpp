/*
 * Turns the time a weapon is held into the strength of its shot. The weapon callbacks set the held
 * state, Tick moves the heat, and OnRelease chooses between throwing the projectile and firing the
 * charged shot. Heat is the charge while HoldingDown is set and the remaining cooldown otherwise,
 * so the two must change together. A charged shot that passes over the living projectile makes it
 * cast an ability of its own, and the targets which that cast missed can then get a further hit.
 */
#include "simulation/effects/charge_up_weapon_effect.h"

#include <algorithm>

#include "config/gameplay/abilities.h"
#include "config/gameplay/visuals.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/world_ability_outputs.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity_gear_outfit.h"
#include "simulation/entities/world_entities.h"
#include "simulation/spatial/line_geometry.h"
#include "simulation/spatial/physics_world.h"

namespace grindle {
namespace {

// Searches from the last group back, so the groups must be sorted by rising charge. With groups
// that start at no, half and full charge, a fraction of 0.7 gives the half one. The result is null
// when not even the lowest start is reached.
const VfxSet* FindVfx(const List<Box<ChargeUpVfxGroup>>& groups, FixedNumber fraction) {
    for (size_t i = groups.size(); i-- > 0;) {
        if (groups[i]->fromChargePercent2dp <= fraction.To2DecimalPlaces()) return &groups[i]->vfxs;
    }
    return nullptr;
}

}  // namespace

void ChargeUpWeaponEffect::SetParent(EffectGroup& group) {
    AbstractEntityEffect::SetParent(group);
    charge_.Start(*entity, settings.chargeUpWeapon, GetModified(settings.chargeUpTime));
    flickAbility_ = entity->Gear->GetBaseWeaponAbility(settings.flickProjectileWeapon);
    if (flickAbility_) {
        flickState_ = &entity->Abilities->GetState(*flickAbility_);
        // Needs the charge to have been started above, because it takes over the same full charge.
        flickState_->StartCharging(this, charge_.FullCharge());
    }
    entity->Abilities->RegisterWeaponPlugin(*this, &group, false);
}

void ChargeUpWeaponEffect::End() {
    // Unregistered before the states are let go, so the weapon slot no longer leads here while
    // they are being released.
    entity->Abilities->UnRegisterWeaponPlugin(*this);
    if (flickState_) flickState_->StopCharging(this);
    charge_.End();
}

void ChargeUpWeaponEffect::Tick() {
    AbilityState& state = charge_.State();
    if (state.HoldingDown) {
        // The cap keeps the fraction at 1 or below, however long the weapon is held.
        state.Heat = FixedMath::Min(state.Heat + World->TickDeltaTime(), charge_.FullCharge());
    } else if (state.Heat > 0) {
        state.Heat = FixedMath::Max(FixedNumber::Zero, state.Heat - World->TickDeltaTime());
        // A button kept down through the cooldown starts the next charge as soon as the heat
        // reaches zero, without a new press.
        if (state.Heat == 0 && wasHoldingDown_) state.HoldingDown = true;
    }
    if (flickState_) flickState_->Heat = state.Heat;
    charge_.ShowVfx(state.HoldingDown ? FindVfx(settings.aimChargeVfxs, charge_.Fraction())
                                      : nullptr);
}

// --- The weapon slot

bool ChargeUpWeaponEffect::CanTriggerFlickNow() const {
    const AbilityState& state = charge_.State();
    // With a flick time of 0.2, letting go at 0.15 throws the projectile and at 0.3 fires the
    // charged shot. While a projectile is alive there is no second throw, so even a tap fires the
    // weapon itself.
    return flickAbility_ && !IsFlickProjectileAlive() &&
           (state.Heat <= GetModified(settings.flickTime) || !state.HoldingDown);
}

bool ChargeUpWeaponEffect::GetSwappedWeaponAbility(WeaponTypeAssignment weapon,
                                                   const AbilityTemplate*& ability) {
    if (!charge_.Takes(weapon)) return false;
    ability = CanTriggerFlickNow() ? flickAbility_ : &charge_.Ability();
    return true;
}

bool ChargeUpWeaponEffect::GetSwappedWeaponModifiers(WeaponTypeAssignment weapon,
                                                     Ref<ValueModifiers>& modifiers) {
    // The charge's modifiers count only while the weapon is held, since after a shot the heat is a
    // cooldown and its fraction says nothing about strength.
    if (!charge_.Takes(weapon) || !charge_.State().HoldingDown) return false;
    modifiers = charge_.ModifiersFor(charge_.Fraction(), *entity->Modifiers, settings.chargeUpMods);
    return true;
}

bool ChargeUpWeaponEffect::UseWeapon(WeaponTypeAssignment weapon, FVector, int) {
    if (!charge_.Takes(weapon)) return false;
    const AbilityState& state = charge_.State();
    // Fires for a use that comes without a hold. The frame check stops a second shot in the frame
    // of a release, as a throw leaves the heat at zero and would otherwise allow one at once. The
    // use counts as handled even when nothing is fired.
    if (!state.HoldingDown && state.Heat <= 0 && lastReleasedFrame_ < World->Frame()) OnRelease();
    return true;
}

bool ChargeUpWeaponEffect::StartUsingWeapon(WeaponTypeAssignment weapon) {
    if (!charge_.Takes(weapon)) return false;
    wasHoldingDown_ = true;
    // A press during the cooldown is only remembered in wasHoldingDown_, and Tick begins the
    // charge later.
    if (charge_.State().Heat == 0) charge_.State().HoldingDown = true;
    return true;
}

bool ChargeUpWeaponEffect::StopUsingWeapon(WeaponTypeAssignment weapon) {
    // Asks for the own slot, not Takes, so that letting go still ends the hold when an ultimate
    // has replaced the weapon in the meantime.
    if (!charge_.IsOwn(weapon)) return false;
    wasHoldingDown_ = false;
    AbilityState& state = charge_.State();
    if (!state.HoldingDown) return true;
    if (charge_.MayFire() && charge_.Takes(weapon)) {
        OnRelease();
    } else {
        // The charge is dropped without a shot, and with no heat left there is no cooldown either.
        state.HoldingDown = false;
        state.Heat = FixedNumber::Zero;
    }
    return true;
}

// --- Shots

void ChargeUpWeaponEffect::OnRelease() {
    lastReleasedFrame_ = World->Frame();
    if (CanTriggerFlickNow()) {
        FireFlickProjectile();
    } else {
        FireChargedWeapon(charge_.Fraction());
    }
    // Cleared after the choice above: CanTriggerFlickNow reads this flag, and with it already off
    // would allow a throw at any charge.
    charge_.State().HoldingDown = false;
}

void ChargeUpWeaponEffect::FireFlickProjectile() {
    charge_.Fire(*flickAbility_, *entity->Modifiers);
    const EntityTemplate* projectile =
        flickAbility_->output ? flickAbility_->output->spawnEntity() : nullptr;
    const auto& entities = World->Entities->Entities();
    // The cast does not hand back what it spawned, so the projectile is searched for from the back
    // of the list, by parent and template. If the ability has no output, nothing matches and the
    // reference becomes null.
    const auto thrown = std::find_if(entities.rbegin(), entities.rend(), [&](const auto& other) {
        return other->Parent() == entity && &other->Template == projectile;
    });
    flickProjectile_ = thrown == entities.rend() ? nullptr : thrown->Get();
    // A throw has no cooldown here, so the next charge can start at once.
    charge_.State().Heat = FixedNumber::Zero;
}

void ChargeUpWeaponEffect::FireChargedWeapon(FixedNumber fraction) {
    const Ref<ValueModifiers> modifiers =
        fraction > 0 ? charge_.ModifiersFor(fraction, *entity->Modifiers, settings.chargeUpMods)
                     : entity->Modifiers;
    const Ref<CastData> shot = charge_.Fire(charge_.Ability(), *modifiers);
    if (const VfxSet* vfxs = FindVfx(settings.shootChargedVfxs, fraction)) {
        entity->Visual->OneShotVfxFired.TryDispatch({.VfxGroups = vfxs, .Cast = shot});
    }
    TryHitFlickProjectile(*shot);
    // From here on the heat is the cooldown, which is why the fraction had to be read before this
    // call. It may exceed the full charge, as the cap applies only while the weapon is held.
    charge_.State().Heat = ValueModifierUtils::GetModified(charge_.Ability().cooldown, modifiers);
}

// Whether the projectile lies in the strip that the shot covers.
bool ChargeUpWeaponEffect::Passes(const CastData& shot, const Entity& projectile) const {
    const FixedNumber range = shot.GetModified(charge_.Ability().distance);
    const FixedNumber halfWidth = GetModified(charge_.Ability().width) / 2;
    const FVector from = entity->Position();
    const FVector facing = entity->Facing();
    const FVector at = projectile.Position();
    const FVector line = ClosestPointOnLine(from, from + facing * range, at);
    // The projectile must be within range, not behind the shooter, and within half the width of
    // the line. With range 10 and width 2, one that lies 4 ahead and 0.5 aside passes, as 0.25 is
    // at most 1.
    return (at - from).Magnitude() <= range && facing.GetAngle(at - from) <= 90 &&
           (at - line).SqrMagnitude() <= halfWidth * halfWidth;
}

void ChargeUpWeaponEffect::TryHitFlickProjectile(const CastData& shot) {
    // The check for a living projectile must stay ahead of Passes, which is given the dereferenced
    // projectile.
    if (settings.projectileHitTriggerWpn == WeaponTypeAssignment::None ||
        !IsFlickProjectileAlive() || !Passes(shot, *flickProjectile_)) {
        return;
    }
    const AbilityTemplate* ability =
        entity->Abilities->GetCurrentWeaponAbility(settings.projectileHitTriggerWpn);
    if (!ability) return;
    const Ref<CastData> hit = flickProjectile_->Abilities->Cast(
        *ability, flickProjectile_->Position(), entity, Modifiers());
    // Removed only after its cast, which it makes itself from its own position.
    flickProjectile_->MarkForRemoval();
    HitOthers(shot, *hit);
}

// Hits the entities that the shot hit but the projectile did not.
void ChargeUpWeaponEffect::HitOthers(const CastData& shot, const CastData& hit) {
    const AbilityTemplate* ability =
        entity->Gear->GetBaseWeaponAbility(settings.projectileOffHitTriggerWpn);
    if (!ability) return;
    // Put together by hand instead of through Cast, because its targets come from the shot. If the
    // shot hit three entities and the projectile hit the second of them, the first and third are
    // added.
    CastData& cast = World->lifetimes.Make<CastData>(*entity, *ability, hit.TargetPosition);
    for (const CastDataTarget& target : shot.Targets) {
        const bool hitAlready = std::any_of(
            hit.Targets.begin(), hit.Targets.end(),
            [&](const CastDataTarget& other) { return other.Target.Get() == target.Target.Get(); });
        if (!hitAlready) {
            cast.Targets.push_back({.Target = target.Target,
                                    .Distance = target.Distance,
                                    .MaxRange = target.MaxRange,
                                    .Score = target.Score});
        }
    }
    // With nobody left to hit, nothing is deployed.
    if (cast.Targets.empty()) return;
    cast.SourceProducer = shot.Producer;
    cast.Modifiers = shot.Modifiers;
    World->AbilityOutputs->Deploy(cast);
}

}  // namespace grindle
