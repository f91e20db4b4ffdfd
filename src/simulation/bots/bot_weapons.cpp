/*
 * Picks the abilities a bot fights with from the gear in its hero's first weapon slot, and keeps
 * each one's slot, state and modified range together. Choose writes to the struct only after it
 * has found both gear and a main ability, so weapons chosen earlier stay as they were when it
 * returns a problem.
 */
#include "simulation/bots/bot_weapons.h"

#include "config/gameplay/abilities.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/gear.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/game_world_utils.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_gear_outfit.h"

namespace grindle {
namespace {

// An ability's state is made when it is first asked for, so the order of the calls counts.
BotWeapons::Weapon MakeWeapon(Entity& hero, WeaponTypeAssignment slot,
                              const AbilityTemplate* ability) {
    // The result is then an empty weapon, which tests false.
    if (!ability) return {};
    return {slot, ability, &hero.Abilities->GetState(*ability),
            ValueModifierUtils::GetModified(ability->distance, hero.Modifiers)};
}

}  // namespace

const char* BotWeapons::Choose(Entity& hero, BotWeapons& weapons) {
    const GearTemplate* gear = hero.Gear->Get(GearSlot::Weapon1);
    if (!gear) return "No weapon slot assigned for ";

    auto autoSlot = hero.Template.autoAttack;
    const AbilityTemplate* autoAbility = GameWorldUtils::GetAssignedAbility(*gear, autoSlot);
    if (!autoAbility) {
        autoSlot = WeaponTypeAssignment::Secondary;
        autoAbility = gear->secondaryAbility();
    }
    auto mainSlot = WeaponTypeAssignment::Primary;
    const AbilityTemplate* mainAbility = gear->primaryAbility();
    if (!mainAbility) {
        mainSlot = WeaponTypeAssignment::Secondary;
        mainAbility = gear->secondaryAbility();
        // One ability cannot fill both roles: with nothing but a secondary ability, both searches
        // end at it, and it is kept as the main weapon.
        if (autoSlot == mainSlot) autoAbility = nullptr;
    }
    if (!mainAbility) return "Couldn't figure out what ability to use for ";

    weapons.ultimate = gear->ultimateAbility();
    weapons.autoAttack = MakeWeapon(hero, autoSlot, autoAbility);
    weapons.main = MakeWeapon(hero, mainSlot, mainAbility);
    weapons.heatUpTime = ValueModifierUtils::GetModified(mainAbility->heatUpTime, hero.Modifiers);
    return nullptr;
}

// Gives 0, a mask without layers, when neither ability is there.
int BotWeapons::SightMask() const {
    const AbilityTemplate* ability = ultimate ? ultimate : main.ability;
    return ability ? static_cast<int>(ability->sightTestMask) : 0;
}

}  // namespace grindle
