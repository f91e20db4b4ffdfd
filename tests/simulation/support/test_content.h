#pragma once

#include "config/gameplay/effects.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/gameplay/gear.h"
#include "config/gameplay/layout.h"
#include "config/gameplay/level_rules.h"
#include "config/gameplay/modifiers.h"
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

    void AddCard();  // another for the same hero

    // The parts of the game, old and new ones, for a test to change.
    AbilityTemplate& Ability(const std::string& id);
    EffectTemplate& AddEffect(const std::string& id);
    AbilityTemplate& AddAbility(const std::string& id);
    EntityTemplate& Entity(uint32_t id);
    template <class T>
    T& AddEntity(uint32_t id) {
        T entity;
        entity.id = id;
        entity.entityClass_id = "bolt";  // which nobody targets
        return Append(config.entities, std::move(entity));
    }
    // A part of the level's script.
    template <class T>
    T& AddNode(int uid) {
        T node;
        node.uid = uid;
        return Append(Layout().nodes, std::move(node));
    }
    template <class T>
    static T& AddComponent(EffectTemplate& effect) {
        return Append(effect.components, T());
    }
    // Lets bots fill the places that people leave, from the first second on.
    void AddBots();
    GearTemplate& Gear() { return *config.gears[0]; }
    LevelRuleTemplate& Rules() { return *config.levelRules[0]; }
    WorldLayoutTemplate& Layout();
    GameplaySettings& Settings() { return *config.GameplaySettings; }
    // Replaces the rules by those of another mode, with the same times and teams.
    template <class Mode>
    Mode& SetMode() {
        Mode rules;
        static_cast<LevelRuleTemplate&>(rules) = *config.levelRules[0];
        config.levelRules[0] = Box<LevelRuleTemplate>(AnyBox(new Mode(std::move(rules))));
        return static_cast<Mode&>(*config.levelRules[0]);
    }

  private:
    template <class Base, class T>
    static T& Append(List<Box<Base>>& list, T record) {
        list.emplace_back(AnyBox(new T(std::move(record))));
        return static_cast<T&>(*list.back());
    }
};

// A value as records hold it, in thousandths.
inline Box<ModifiableValue> Value(double value) {
    ModifiableValue made;
    made.value3dp = static_cast<int>(value * 1000);
    return made;
}

}  // namespace grindle
