/*
 * Does the work that charging weapons share: it claims the ability state of a slot, decides
 * whether a shot may come, builds the shot's modifiers and casts it. Start has to come first,
 * since it sets the entity and state pointers that are later used without a null check.
 */
#include "simulation/effects/charge_up.h"

#include "config/gameplay/abilities.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/entity_ultimate_charge.h"
#include "simulation/core/game_world_utils.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity_gear_outfit.h"

namespace grindle {

void ChargeUp::Start(Entity& entity, WeaponTypeAssignment slot, FixedNumber fullCharge) {
    entity_ = &entity;
    slot_ = slot;
    const AbilityTemplate* ability = entity.Gear->GetBaseWeaponAbility(slot);
    if (!ability) {
        throw Error("No charge up ability by " + entity.ToString() +
                    " chargeUpWeapon:" + std::string(TypeOf(slot).NameOf(static_cast<int>(slot))));
    }
    state_ = &entity.Abilities->GetState(*ability);
    state_->StartCharging(this, fullCharge);
}

void ChargeUp::End() {
    state_->StopCharging(this);
    // The flag is cleared only if nothing else still charges this state once this holder has let
    // go.
    if (!state_->IsCharging()) state_->HoldingDown = false;
    ShowVfx(nullptr);
}

bool ChargeUp::Takes(WeaponTypeAssignment weapon) const {
    const EntityUltimateCharge* ultimate = entity_->UltimateCharge;
    // While an active ultimate replaces this slot the answer is no, though IsOwn still says yes.
    return IsOwn(weapon) &&
           !(ultimate && ultimate->Active() && ultimate->ActiveWeaponReplaceFrom() == slot_);
}

bool ChargeUp::MayFire() const {
    return entity_->Facing().HasMagnitude() && entity_->Abilities->UseLock.IsReleased();
}

Ref<ValueModifiers> ChargeUp::ModifiersFor(FixedNumber fraction, const ValueModifiers& base,
                                           const List<Box<ValueModifier>>& charged) const {
    Ref<ValueModifiers> modifiers = entity_->World->lifetimes.Make<ValueModifiers>();
    modifiers->Add(base);
    for (const auto& modifier : charged) {
        ValueModifier scaled = *modifier;
        // Half a charge gives a quarter of the bonus, 0.5 * 0.5 = 0.25, and a full one gives all
        // of it. The scaling works on a copy, so the configured modifier keeps its value.
        GameWorldUtils::Scale(scaled, fraction * fraction);
        modifiers->AddOwned(std::move(scaled));
    }
    return modifiers;
}

void ChargeUp::ShowVfx(const VfxSet* vfxs) {
    // Callers pass the wanted set on every tick; without this check a running effect would be
    // stopped and started each time.
    if (vfxs == vfxs_) return;
    if (vfxs_) entity_->Visual->StopVfxSet(*vfxs_);
    vfxs_ = vfxs;
    if (vfxs_) entity_->Visual->StartVfxSet(*vfxs_);
}

Ref<CastData> ChargeUp::Fire(const AbilityTemplate& ability, ValueModifiers& modifiers) const {
    const FixedNumber reach = ValueModifierUtils::GetModified(ability.distance, &modifiers);
    entity_->Abilities->StartedPreProduceAbilityFromWeapon.TryDispatch(slot_);
    return entity_->Abilities->Cast(ability, entity_->Position() + entity_->Facing() * reach,
                                    nullptr, &modifiers);
}

}  // namespace grindle
