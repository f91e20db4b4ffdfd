#pragma once

#include "config/gameplay/enums.h"
#include "foundation/math/fixed_number.h"

namespace grindle {

class AbilityState;
class Entity;
struct AbilityTemplate;

// A hero's weapons as a bot thinks of them: one to fight with, one that fires beside it, and the
// ultimate. Chosen anew when the gear changes.
struct BotWeapons {
    struct Weapon {
        WeaponTypeAssignment slot = WeaponTypeAssignment::None;
        const AbilityTemplate* ability = nullptr;  // null: there is none
        AbilityState* state = nullptr;
        FixedNumber range;

        explicit operator bool() const { return ability != nullptr; }
    };
    Weapon main;
    Weapon autoAttack;
    const AbilityTemplate* ultimate = nullptr;
    FixedNumber heatUpTime;  // of the main weapon

    // Finds the hero's weapons. Returns what is wrong with them, or null.
    static const char* Choose(Entity& hero, BotWeapons& weapons);
    // The layers that the ultimate's shots do not pass, or the main weapon's, without an ultimate.
    int SightMask() const;
};

}  // namespace grindle
