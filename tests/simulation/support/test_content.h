#pragma once

#include "config/root/game_config.h"

namespace grindle {

// A small game: two heroes with a gun that shoots bolts and a blast that slows, in a walled arena
// with a pit.
struct TestContent {
    static constexpr uint32_t kHero = 1;
    static constexpr uint32_t kBolt = 2;
    static constexpr uint32_t kCard = 1;
    static constexpr uint32_t kGear = 1;
    static constexpr uint32_t kDamageTag = 1;
    static constexpr uint32_t kSpeedTag = 3;

    TestContent();

    GameConfig config;

    // To change what the game has.
    AbilityTemplate& Ability(const std::string& id);
    EffectTemplate& AddEffect(const std::string& id);
    AbilityTemplate& AddAbility(const std::string& id);
    EntityTemplate& Entity(uint32_t id);
    GearTemplate& Gear() { return *config.gears[0]; }
    LevelRuleTemplate& Rules() { return *config.levelRules[0]; }
    WorldLayoutTemplate& Layout();
    // Replaces the rules by those of another mode, with the same times and teams.
    template <class Mode>
    Mode& SetMode() {
        Mode rules;
        static_cast<LevelRuleTemplate&>(rules) = *config.levelRules[0];
        config.levelRules[0] = Box<LevelRuleTemplate>(AnyBox(new Mode(std::move(rules))));
        return static_cast<Mode&>(*config.levelRules[0]);
    }
};

// In thousandths.
inline Box<ModifiableValue> Value(double value) {
    ModifiableValue made;
    made.value3dp = static_cast<int>(value * 1000);
    return made;
}

}  // namespace grindle
