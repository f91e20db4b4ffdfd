/*
 * Builds the behaviours of an effect from two sources in its configuration. Entries of the open
 * component list are matched by their record type against a table, and after them come the
 * settings that have a field of their own. The order of the result matters, because EffectGroup
 * starts, steps and ends the components in that order. Nothing is started here; the components
 * only take up their settings.
 */
#include "simulation/effects/effects_factory.h"

#include "config/gameplay/effects_movement.h"
#include "config/gameplay/effects_weapons.h"
#include "simulation/effects/charge_up_weapon_effect.h"
#include "simulation/effects/charge_up_weapon_switch_effect.h"
#include "simulation/effects/combo_counter_effect.h"
#include "simulation/effects/damage_modifier_effects.h"
#include "simulation/effects/entity_locking_effect.h"
#include "simulation/effects/entity_push_pull_effect.h"
#include "simulation/effects/entity_shield.h"
#include "simulation/effects/entity_ticking_effect.h"
#include "simulation/effects/parkour_movement_effect.h"
#include "simulation/effects/proximity_detonation_effect.h"
#include "simulation/effects/reflect_projectile_effect.h"
#include "simulation/effects/simple_effects.h"
#include "simulation/effects/steering_movement_effect.h"
#include "simulation/effects/sub_conditional_effect.h"
#include "simulation/effects/target_lockon_effect.h"
#include "simulation/effects/targetted_auto_attack_effect.h"
#include "simulation/effects/weapon_combo_effect.h"
#include "simulation/effects/weapon_slot_effects.h"

namespace grindle {
namespace {

using Effects = List<std::unique_ptr<EntityEffect>>;

struct Kind {
    const RecordType* type;
    std::unique_ptr<EntityEffect> (*make)(const EffectComponentTemplate& settings);
};
// The cast doesn't check the type by itself. It holds because Create calls this function only when
// the record's type is the one stored beside it.
template <class Effect, class Settings>
constexpr Kind KindOf{
    &Settings::kType, [](const EffectComponentTemplate& settings) {
        return std::unique_ptr<EntityEffect>(new Effect(static_cast<const Settings&>(settings)));
    }};

// A record type for the open component list needs a row here, or Create throws. The order of the
// rows has no effect on the order of the components.
constexpr Kind kKinds[] = {
    KindOf<SwitchWeaponControlEffect, SwitchWeaponControlEffectTemplate>,
    KindOf<SubConditionalEffect, SubConditionalEffectTemplate>,
    KindOf<LinkWeaponCooldownsEffect, LinkWeaponCooldownsEffectTemplate>,
    KindOf<ScreenFlashEffect, ScreenFlashEffectTemplate>,
    KindOf<ComboCounterEffect, ComboCounterEffectTemplate>,
    KindOf<TargetLockonEffect, TargetLockonEffectTemplate>,
    KindOf<CancelEffect, CancelEffectTemplate>,
    KindOf<BuffDisplayEffect, BuffDisplayEffectTemplate>,
    KindOf<SteeringMovementEffect, SteeringMovementEffectTemplate>,
    KindOf<ScreenVignetteEffect, ScreenVignetteEffectTemplate>,
};

std::unique_ptr<EntityEffect> Create(const EffectComponentTemplate& settings) {
    for (const Kind& kind : kKinds) {
        // Compares addresses, so only the exact type matches: a record type derived from a listed
        // one needs a row of its own.
        if (kind.type == &settings.Type()) return kind.make(settings);
    }
    // This leaves through the constructor of EffectGroup, so the whole effect fails to be made. An
    // exception from a component's SetParent, in contrast, is caught by the group and ends it.
    throw ArgumentError("Unknown effect type " + settings.Type().FullName());
}

template <class Effect, class Settings>
void AddIfSet(Effects& effects, const Box<Settings>& settings) {
    // Effects built on AbstractEntityEffect keep a reference to these settings, not a copy, so the
    // configuration must outlive them.
    if (settings) effects.emplace_back(new Effect(*settings));
}

}  // namespace

Effects EffectsFactory::CreateComponents(const EffectTemplate& effect) {
    Effects effects;
    for (const auto& component : effect.components) {
        // Empty entries and those of the plain base type configure nothing and are skipped;
        // without this test the base type would make Create throw.
        const bool named = component && &component->Type() != &EffectComponentTemplate::kType;
        if (named) effects.push_back(Create(*component));
    }
    // The order of these lines is the start order. An effect with a combo counter in its list and
    // with shield and locking set gives the counter, then locking, then the shield.
    AddIfSet<ValueModiferEffect>(effects, effect.valueModifier);
    AddIfSet<EntityLockingEffect>(effects, effect.locking);
    AddIfSet<EntityTickingEffect>(effects, effect.ticking);
    AddIfSet<DamageProductionModifierEffect>(effects, effect.dmgProduction);
    AddIfSet<DamageReceivingModifierEffect>(effects, effect.dmgReceiving);
    AddIfSet<EntityVisualEffect>(effects, effect.visual);
    AddIfSet<EntityPushPullEffect>(effects, effect.pushPull);
    AddIfSet<ChargeUpWeaponEffect>(effects, effect.chargeUpWeapon);
    AddIfSet<TogglePassiveWeaponEffect>(effects, effect.togglePassive);
    AddIfSet<ShieldEffect>(effects, effect.shield);
    AddIfSet<TargettedAutoAttackEffect>(effects, effect.targettedAutoAttack);
    AddIfSet<ParkourMovementEffect>(effects, effect.parkourMovement);
    AddIfSet<ProximityDetonationEffect>(effects, effect.proximityDetonation);
    AddIfSet<ChargeUpWeaponSwitchEffect>(effects, effect.weaponSwitchByCharge);
    AddIfSet<ReflectProjectileEffect>(effects, effect.reflectProjectile);
    AddIfSet<WeaponAbilitySwitchComboEffect>(effects, effect.abilitySwitchCombo);
    return effects;
}

}  // namespace grindle
