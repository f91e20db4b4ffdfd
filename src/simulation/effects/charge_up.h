#pragma once

#include "simulation/combat/ability_state.h"
#include "simulation/combat/weapon_plugin.h"
#include "simulation/effects/entity_effect.h"
#include "simulation/entities/entity_visual_hook.h"

namespace grindle {

// What weapons that charge while they are held have in common: the weapon slot that they take over,
// and the state of its ability, whose heat is the charge. After a shot the heat is the time until
// the next charge.
class ChargeUp {
  public:
    // Takes over a weapon slot; throws when that has no ability.
    void Start(Entity& entity, WeaponTypeAssignment slot, FixedNumber fullCharge);
    void End();

    AbilityState& State() const { return *state_; }
    const AbilityTemplate& Ability() const { return state_->Template; }
    FixedNumber FullCharge() const { return state_->HeatUpTime(); }
    FixedNumber Fraction() const { return state_->Heat / FullCharge(); }

    // Whether a weapon is the one that charges, and no ultimate stands in for it.
    bool Takes(WeaponTypeAssignment weapon) const;
    bool IsOwn(WeaponTypeAssignment weapon) const { return weapon == slot_; }

    // Whether a shot comes: a charge that is let go while no weapon may be used is lost.
    bool MayFire() const;

    // The modifiers of one shot: the given ones, and the charge's, which grow with its square.
    Ref<ValueModifiers> ModifiersFor(FixedNumber fraction, const ValueModifiers& base,
                                     const List<Box<ValueModifier>>& charged) const;
    void ShowVfx(const VfxSet* vfxs);

    // Fires a shot ahead of the entity, as far as the ability reaches.
    Ref<CastData> Fire(const AbilityTemplate& ability, ValueModifiers& modifiers) const;

  private:
    Entity* entity_ = nullptr;
    WeaponTypeAssignment slot_ = WeaponTypeAssignment::None;
    AbilityState* state_ = nullptr;
    const VfxSet* vfxs_ = nullptr;
};

}  // namespace grindle
