/*
 * Checks what a card makes of its hero: the gear worn, the values changed, the hero a choice
 * stands for, and whether a gem fits. The first three tests share the config from OneCard(), in
 * which each source adds its own power of ten, so the digits of a sum show which sources were
 * counted. Ids of 999 lead nowhere and have to be skipped.
 */
#include "config/meta/cards.h"
#include "config/gameplay/entities.h"
#include "config/rules/cards.h"

#include <gtest/gtest.h>

#include "support/loaded_config.h"

namespace grindle {
namespace {

// Hero 10 wears gear 100 (weapon) and 101 (head); 102 is for the head and 103 for the chest. Gear,
// perk, card and level each add a power of ten to values of tag 1.
GameConfig OneCard() {
    GameConfig config;
    ValueModifierTag tag;
    tag.id = 1;
    config.modifierTags = {tag};
    const auto adds = [](int amount) {
        ValueModifier modifier;
        modifier.tag_id = 1;
        // The field counts thousandths, so an amount of 1 is stored as 1000.
        modifier.add3dp = amount * 1000;
        return modifier;
    };
    CharacterEntityTemplate hero;
    hero.id = 10;
    hero.defaultGears_id = {100, 999, 101};
    config.entities.push_back(Box<EntityTemplate>(AnyBox(new CharacterEntityTemplate(hero))));
    for (const auto& [id, slot] :
         std::vector<std::pair<uint32_t, GearSlot>>{{100, GearSlot::Weapon1},
                                                    {101, GearSlot::Head},
                                                    {102, GearSlot::Head},
                                                    {103, GearSlot::Chest}}) {
        GearTemplate gear;
        gear.id = id;
        gear.slot = slot;
        // Gear 102 adds 10 and the others 1, so the sum shows whether it has replaced gear 101.
        gear.passiveModifiers = {adds(id == 102 ? 10 : 1)};
        config.gears.push_back(gear);
    }
    CharacterPerk perk;
    perk.id = 1;
    perk.modifiers = {adds(100)};
    config.characterPerks = {perk};
    CharacterCardLevelTemplate level;
    level.passiveModifiers = {adds(1000)};
    CharacterCardLevelsTemplate levels;
    levels.id = "levels";
    levels.levels = {level};
    config.characterCardLeveling = {levels};
    CharacterCardTemplate card;
    card.id = 1;
    card.entity_id = 10;
    card.leveling_id = "levels";
    // 102 takes the head slot from 101. The hero wears nothing on the chest, so 103 has nothing to
    // replace and is not worn.
    card.replaceGears_id = {999, 102, 103};
    card.perks_id = {1, 999};
    card.passiveModifiers = {adds(10000)};
    config.characterCards = {card};
    return config;
}

TEST(Cards, ReplaceGearOnlyWhereTheHeroHasSome) {
    const LoadedConfig loaded(OneCard());
    std::vector<uint32_t> worn;
    for (const auto* gear : GetGears(*loaded->GetCharacterCardById(1))) worn.push_back(gear->id);
    EXPECT_EQ(worn, (std::vector<uint32_t>{100, 102}));
}

TEST(Cards, ChangeTheValuesOfTheirHero) {
    const LoadedConfig loaded(OneCard());
    // Level 1 gives 1 (gear 100) + 10 (gear 102) + 100 (perk) + 1000 (level) + 10000 (card) =
    // 11111. The table has one row and counts from 1, so levels 0 and 2 lose just the 1000.
    for (const auto& [level, value] : {std::pair{1, 11111}, {0, 10111}, {2, 10111}}) {
        ValueModifiers modifiers;
        AddCardModifiers(modifiers, *loaded->GetCharacterCardById(1), level);
        EXPECT_EQ(modifiers.GetModified(loaded->GetModifierTagById(1), FixedNumber::Zero), value);
    }
}

TEST(Cards, NameTheHeroOfAChoice) {
    LoadedConfig loaded(OneCard());
    CharacterTO choice;
    EXPECT_EQ(GetEntity(nullptr), nullptr);
    EXPECT_EQ(GetEntity(&choice), nullptr);
    // The card in a choice holds only a template id, so it needs the root to reach the card and
    // through it the hero.
    choice.card.Make().SetRoot(loaded.Root());
    choice.card->template_id = 1;
    EXPECT_EQ(GetEntity(&choice), loaded->GetEntityById(10));
}

TEST(Cards, GemsFitTheirSocketsAndHeroes) {
    GemTemplate gem;
    gem.sockets_id = {3};
    GemSocketTemplate right, wrong;
    right.id = 3;
    wrong.id = 4;
    EntityTemplate hero;
    hero.id = 10;
    EXPECT_FALSE(Matches(nullptr, nullptr, nullptr));
    // The gem names no owners yet, so it fits any hero as long as the socket is right.
    EXPECT_TRUE(Matches(&gem, &right, &hero));
    EXPECT_FALSE(Matches(&gem, &wrong, &hero));
    gem.owners_id = {11};
    EXPECT_FALSE(Matches(&gem, &right, &hero));
    // A null socket or hero skips its own check, so the gem passes here although its owner is 11.
    // Without a gem nothing matches.
    EXPECT_TRUE(Matches(&gem, nullptr, nullptr));
}

}  // namespace
}  // namespace grindle
