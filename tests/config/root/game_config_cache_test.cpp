/*
 * Checks the lookups and sorted lists that a cache derives from a loaded config: player levels,
 * trophy divisions, bots, heroes, gear and cards. The tests finish a GameConfig, wrap it in
 * LoadedConfig and ask its Cache(); only the last one needs no config and compares a static list
 * with the reflected enum. Many source rows are out of order or hold ids that lead nowhere, so
 * sorting and skipping are tested along with the lookup. Some lookups also meet an empty config,
 * which must give a null pointer.
 */
#include "config/root/game_config_cache.h"
#include "config/gameplay/bots.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/enums.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/gameplay/gear.h"
#include "config/gameplay/modifiers.h"
#include "config/meta/arenas.h"
#include "config/meta/cards.h"
#include "config/meta/levelling.h"

#include <gtest/gtest.h>

#include "support/loaded_config.h"
#include "support/record.h"

namespace grindle {
namespace {

TrophyDivision Division(const std::string& id, int minTrophies, bool isTier = false) {
    return With<TrophyDivision>([&](auto& division) {
        division.id = id;
        division.minTrophies = minTrophies;
        division.isDivisionTier = isTier;
    });
}

PlayerLevelTemplate Level(int level, int xpRequired) {
    return With<PlayerLevelTemplate>([&](auto& row) {
        // The id is made from the number, so a failure shows which row was found, and the message
        // about a gap can be predicted.
        row.id = "level" + std::to_string(level);
        row.level = level;
        row.xpRequired = xpRequired;
    });
}

// Turns a null result into "none", so a lookup that finds nothing gives a readable mismatch
// instead of a crash.
std::string IdOf(const auto* record) {
    return record ? record->id : "none";
}

TEST(GameConfigCache, SortsPlayerLevelsAndSumsWhatTheyTake) {
    GameConfig config;
    config.playerLevels = {Level(3, 20), Level(1, 0), Level(2, 10)};
    // Row 0 is level 3. A total that is already there must be overwritten and not added to: 0 + 10
    // + 20 gives 30.
    config.playerLevels[0]->cache_RawXpRequired = 777;
    const LoadedConfig loaded(config);
    const auto& cache = loaded.Cache();
    ASSERT_EQ(cache.PlayerLevels().size(), 3u);
    EXPECT_EQ(cache.GetPlayerLevelTemplate(3)->cache_RawXpRequired, 30);
    // The two ends differ: a number below the first level gives the first level, but one above the
    // last gives null.
    EXPECT_EQ(IdOf(cache.GetPlayerLevelTemplate(-3)), "level1");
    EXPECT_EQ(cache.GetPlayerLevelTemplate(4), nullptr);
    EXPECT_EQ(LoadedConfig(GameConfig()).Cache().GetPlayerLevelTemplate(1), nullptr);
}

TEST(GameConfigCache, ReportsAGapInThePlayerLevelsOnceAndStillHasAllTotals) {
    GameConfig config;
    // Level 3 is left out. The first access throws and the second returns the rows. The last total
    // is then 0 + 10 + 20 + 30 = 60, so rows after the gap are counted as well.
    config.playerLevels = {Level(1, 0), Level(2, 10), Level(4, 20), Level(5, 30)};
    const LoadedConfig loaded(config);
    try {
        loaded.Cache().PlayerLevels();
        // Reached only if nothing was thrown; without it, a cache that passes over the gap in
        // silence would go unnoticed.
        FAIL();
    } catch (const Error& error) {
        EXPECT_STREQ(error.what(), "level4 expecting level  3 but 4");
    }
    EXPECT_EQ(loaded.Cache().PlayerLevels().back()->cache_RawXpRequired, 60);
}

TEST(GameConfigCache, FindsTheDivisionOfATrophyCount) {
    GameConfig config;
    config.trophyDivisions = {Division("gold", 300), Division("wood", 0, true),
                              Division("iron", 100)};
    const LoadedConfig loaded(config);
    const auto& cache = loaded.Cache();
    // A division starts at its own minTrophies, so 100 is already iron and 299 still is. A count
    // below the lowest bound gives the lowest division.
    for (const auto& [trophies, id] : std::vector<std::pair<int, std::string>>{
             {-5, "wood"}, {50, "wood"}, {100, "iron"}, {299, "iron"}, {5000, "gold"}}) {
        EXPECT_EQ(IdOf(cache.GetTrophyDivisionByTrophies(trophies)), id) << trophies;
    }
    // Levels of divisions count from 1 in sorted order (wood, iron, gold), so 0 and 4 are out of
    // range.
    EXPECT_EQ(IdOf(cache.GetTrophyDivisionByLevel(2)), "iron");
    EXPECT_EQ(cache.GetTrophyDivisionByLevel(0), nullptr);
    EXPECT_EQ(cache.GetTrophyDivisionByLevel(4), nullptr);
    // This is the step from the division before, not the total: 300 for gold less 100 for iron
    // gives 200. Past the last level the answer is -1.
    EXPECT_EQ(cache.GetTrophiesRequiredForDivisionLevel(3), 200);
    EXPECT_EQ(cache.GetTrophiesRequiredForDivisionLevel(4), -1);
    // Neither gold nor iron is a tier, so the search goes down to wood.
    EXPECT_EQ(IdOf(cache.GetTrophyDivisionTierOf(loaded->GetTrophyDivisionById("gold"))), "wood");
    EXPECT_EQ(LoadedConfig(GameConfig()).Cache().GetTrophyDivisionByTrophies(1), nullptr);
}

TEST(GameConfigCache, RefusesADivisionWithoutATier) {
    GameConfig config;
    // Wood lies below the only tier, and a tier further up does not count, so wood has none.
    config.trophyDivisions = {Division("wood", 0), Division("iron", 100, true)};
    const LoadedConfig loaded(config);
    EXPECT_THROW(loaded.Cache().GetTrophyDivisionTierOf(loaded->GetTrophyDivisionById("wood")),
                 Error);
    // A division that is not in the config must give an error too, not a null pointer.
    const TrophyDivision stranger;
    EXPECT_THROW(loaded.Cache().GetTrophyDivisionTierOf(&stranger), Error);
}

TEST(GameConfigCache, ChoosesBotsByTrophies) {
    const auto bot = [](const char* id, int trophies) {
        return With<AiTemplate>([&](auto& ai) {
            ai.id = id;
            ai.minTrophiesFilter = trophies;
        });
    };
    GameConfig config;
    config.aIs = {bot("a", 0), bot("b", 200), bot("c", 200), bot("d", 500), bot("never", -1)};
    const LoadedConfig loaded(config);
    // The bot with the highest bound not above the count is taken. At 250 that bound is 200, and
    // of b and c, which share it, the later one wins. A count of -9 falls back to a, and the bot
    // with -1 is not chosen even there.
    for (const auto& [trophies, id] :
         std::vector<std::pair<int, std::string>>{{-9, "a"}, {100, "a"}, {250, "c"}, {500, "d"}}) {
        EXPECT_EQ(IdOf(loaded.Cache().GetAiTemplateForTrophies(trophies)), id) << trophies;
    }
    EXPECT_EQ(LoadedConfig(GameConfig()).Cache().GetAiTemplateForTrophies(1), nullptr);
}

TEST(GameConfigCache, ListsHeroesForMenus) {
    const auto hero = [](uint32_t id, int ordering, int uiSortOrder, uint32_t tag) {
        // The box holds the derived object, so one list can carry heroes and plain entities
        // without cutting heroes down to the base type.
        return Box<EntityTemplate>(
            AnyBox(new CharacterEntityTemplate(With<CharacterEntityTemplate>([&](auto& made) {
                made.id = id;
                made.ordering = ordering;
                made.uiSortOrder = uiSortOrder;
                made.name = "hero" + std::to_string(id);
                made.tags_id = {tag};
                made.defaultGears_id = {100};
            }))));
    };
    GameConfig config;
    config.entities = {hero(3, 5, 1, 1), hero(2, 9, 1, 2), hero(1, 9, 2, 3), EntityTemplate()};
    const LoadedConfig loaded(config);
    std::vector<uint32_t> ids;
    for (const EntityTemplate* entity : loaded.Cache().EntitiesSorted) ids.push_back(entity->id);
    // The highest ordering comes first. Heroes 2 and 1 tie at 9 and come out as 1, 2, against
    // their order in the config. The plain entity, with id 0, is last.
    EXPECT_EQ(ids, (std::vector<uint32_t>{1, 2, 3, 0}));
    ids.clear();
    std::vector<std::string> seen;
    for (const auto* entity : loaded.Cache().CharacterEntitiesSorted) {
        ids.push_back(entity->id);
        const bool everybody = GameConfigCache::IsCharacterVisible(entity, false);
        const bool developers = GameConfigCache::IsCharacterVisible(entity, true);
        seen.push_back(everybody ? "everybody" : developers ? "developers" : "nobody");
    }
    // Here the lowest uiSortOrder comes first. Heroes 3 and 2 tie at 1 and come out as 2, 3, and
    // the plain entity is left out because it is no character.
    EXPECT_EQ(ids, (std::vector<uint32_t>{2, 3, 1}));
    // In the order of that list: hero 2 with tag 2 shows only when the flag is true, hero 3 with
    // tag 1 shows either way, and hero 1 with tag 3 shows in neither case.
    EXPECT_EQ(seen, (std::vector<std::string>{"developers", "everybody", "nobody"}));
}

// Heroes 10 and 11. Hero 10 has two cards, one of which is stronger.
GameConfig Heroes() {
    GameConfig config;
    for (const uint32_t id : {10u, 11u}) {
        config.entities.push_back(Box<EntityTemplate>(
            AnyBox(new CharacterEntityTemplate(With<CharacterEntityTemplate>([&](auto& hero) {
                hero.id = id;
                hero.defaultGears_id = {100, 999, 101};
            })))));
    }
    const auto gear = [](uint32_t id, GearSlot slot) {
        return With<GearTemplate>([&](auto& made) {
            made.id = id;
            made.slot = slot;
            made.owners_id = {10, 999};
        });
    };
    config.gears = {gear(100, GearSlot::Weapon1), gear(101, GearSlot::Head),
                    gear(102, GearSlot::Head), gear(103, GearSlot::Chest)};
    config.modifierTags = {With<ValueModifierTag>([](auto& tag) { tag.id = 2; })};
    config.GameplaySettings.Make().powerLevelModTag_id = 2;
    config.GameplaySettings->powerLevelDisplayBase = 100;
    config.trophyDivisions = {Division("wood", 100), Division("iron", 300)};

    const auto level = [](int multiplyOnBase3dp) {
        return With<CharacterCardLevelTemplate>([&](auto& row) {
            row.passiveModifiers = {With<ValueModifier>([&](auto& modifier) {
                modifier.tag_id = 2;
                modifier.multiplyOnBase3dp = multiplyOnBase3dp;
            })};
        });
    };
    config.characterCardLeveling = {With<CharacterCardLevelsTemplate>([&](auto& table) {
        table.id = "levels";
        // The numbers are thousandths on top of the base of 100, so the levels have a power of
        // 100, 125 and 125.4. The comparison test relies on the last two being less than 1 apart.
        table.levels = {level(0), level(250), level(254)};
    })};
    const auto card = [](uint32_t id, uint32_t hero, int ordering, const char* division) {
        return With<CharacterCardTemplate>([&](auto& made) {
            made.id = id;
            made.entity_id = hero;
            made.ordering = ordering;
            made.leveling_id = "levels";
            made.minDivision_id = division;
        });
    };
    config.characterCards = {card(1, 10, 5, "iron"), card(2, 11, 1, ""), card(3, 10, 5, "wood"),
                             card(4, 999, 0, "wood")};
    return config;
}

TEST(GameConfigCache, KnowsWhichDivisionAndGearAHeroHas) {
    const LoadedConfig loaded(Heroes());
    const auto& cache = loaded.Cache();
    std::vector<uint32_t> cards;
    for (const auto* card : cache.AllCharacterCards) cards.push_back(card->id);
    // Cards are sorted by ordering, and 1 and 3, which tie at 5, keep their order. Card 4 would
    // come first with 0 but is left out, as there is no hero 999.
    EXPECT_EQ(cards, (std::vector<uint32_t>{2, 1, 3}));

    const EntityTemplate* hero = loaded->GetEntityById(10);
    // The cards of hero 10 ask for iron (300) and wood (100). The lower one counts.
    EXPECT_EQ(IdOf(cache.GetTrophyDivisionHeroUnlocked(hero)), "wood");
    EXPECT_EQ(cache.GetTrophyDivisionHeroUnlocked(loaded->GetEntityById(11)), nullptr);
    EXPECT_EQ(cache.GearsForHero(*hero).size(), 4u);
    EXPECT_EQ(cache.GearsForHeroAndSlot(*hero, GearSlot::Head).size(), 2u);
    // Hero 11 has 100 and 101 among its default gears, but no gear names it as an owner, and
    // owners alone decide.
    EXPECT_TRUE(cache.GearsForHero(*loaded->GetEntityById(11)).empty());
}

TEST(GameConfigCache, ComparesCardsByThePowerOfTheirLevels) {
    const LoadedConfig loaded(Heroes());
    const auto& cache = loaded.Cache();
    const CharacterCardTemplate* card = loaded->GetCharacterCardById(1);
    // Card levels count from 1, so levels[1] is level 2: 100 * (1 + 250 / 1000) = 125.
    EXPECT_EQ(cache.GetPowerModOfCardLevel(*card->leveling()->levels[1]), 125);
    EXPECT_EQ(cache.Compare(card, 2, card, 1), 25);
    EXPECT_EQ(cache.Compare(card, 1, card, 2), -25);
    EXPECT_EQ(cache.Compare(card, 3, card, 2), 0);  // stronger by less than 1
    // The same gap of 0.4 from the other side. It gives 0 above but must be below 0 here, so
    // swapping the arguments does more than flip the sign.
    EXPECT_LT(cache.Compare(card, 2, card, 3), 0);
    // There is no level 9, and the side without a level loses by 1. A null card loses in the same
    // way below.
    EXPECT_EQ(cache.Compare(card, 1, card, 9), 1);
    EXPECT_EQ(cache.Compare(nullptr, 1, card, 1), -1);
}

TEST(GameConfigCache, ListsWeaponsInTheOrderOfTheirNumbers) {
    std::vector<int32_t> numbers;
    // The expected numbers come from the reflected enum, so a weapon that is added there but not
    // to the cache's list makes the test fail.
    for (const auto& member : TypeOf(WeaponTypeAssignment{}).members) {
        numbers.push_back(member.value);
    }
    std::vector<int32_t> listed;
    for (const auto weapon : GameConfigCache::AllWeaponAssignments()) {
        listed.push_back(static_cast<int32_t>(weapon));
    }
    EXPECT_EQ(listed, numbers);
}

}  // namespace
}  // namespace grindle
