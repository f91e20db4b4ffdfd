/*
 * Checks the rules for what reaches a match from outside: the player who wants to join, his name,
 * the setup of the match and the way back into an earlier one. The player's test builds a
 * configuration with few cards, gems and boosters, changes one thing at a time in a fair player,
 * and sends him through bytes before asking IsFair. Setups and rejoin data name their level by id,
 * so they need the root of a loaded configuration before they are judged.
 */
#include "config/rules/joining.h"
#include "config/gameplay/level_rules.h"
#include "config/gameplay/levels.h"
#include "config/gameplay/modifiers.h"
#include "config/meta/cards.h"
#include "config/meta/gear_levels.h"
#include "config/meta/levelling.h"
#include "config/root/settings.h"

#include <gtest/gtest.h>

#include <functional>

#include "config/gameplay/entities.h"
#include "config/meta/levelling.h"
#include "config/rules/text_limits.h"
#include "support/loaded_config.h"
#include "support/record.h"

namespace grindle {
namespace {

using std::chrono::milliseconds;

// The tag is the same everywhere, so the amount alone tells which gem or perk a modifier belongs
// to.
ValueModifier Adds(int amount) {
    return With<ValueModifier>([&](auto& modifier) {
        modifier.tag_id = 1;
        modifier.add3dp = amount;
    });
}

// One card with two levels; three places, one of them for the gem that adds 5; and a perk that one
// hero learns, which a higher one contains.
GameConfig OneCardAndGem() {
    GameConfig config;
    config.characterCards = {With<CharacterCardTemplate>([](auto& card) {
        card.id = 1;
        card.leveling_id = "levels";
    })};
    config.characterCardLeveling = {With<CharacterCardLevelsTemplate>([](auto& table) {
        table.id = "levels";
        // Levels count from 1, so two rows make 2 the top level.
        table.levels.resize(2, CharacterCardLevelTemplate());
    })};
    // A gem without sockets fits no place; it can come only from a perk that a hero learns.
    const auto gem = [](const char* id, int amount, List<uint32_t> sockets) {
        return With<GemTemplate>([&](auto& made) {
            made.id = id;
            made.passiveModifiers = {Adds(amount)};
            made.sockets_id = sockets;
        });
    };
    config.gearGems = {gem("rune", 5, {1}), gem("other", 6, {2}), gem("perk", 7, {}),
                       gem("higher-perk", 7, {})};
    // The higher perk now adds 7 and 8, and so contains the whole of the lower one, which adds 7.
    config.gearGems[3]->passiveModifiers.push_back(Adds(8));
    config.playerLevels = {With<PlayerLevelTemplate>([](auto& level) {
        // One place of kind 1 and two of kind 2: room for one "rune" that adds 5 and two "other"
        // that add 6.
        level.socketUnlocks_id = {1, 2, 2};
    })};
    config.heroLeveling = {With<HeroLevelsTemplate>([](auto& table) {
        table.id = "hero";
        for (const char* perk : {"perk", "higher-perk"}) {
            table.levels.emplace_back(HeroLevelTemplate());
            table.levels.back()->perkUnlocked_id = perk;
        }
    })};
    config.boosters = {With<BoosterTemplate>([](auto& booster) { booster.id = "booster"; })};
    config.Settings.Make().maxActiveBoosters = 1;
    CharacterEntityTemplate hero;
    hero.leveling_id = "hero";
    config.entities.emplace_back(AnyBox(new CharacterEntityTemplate(hero)));
    // An entity that is no character, so the search for perks must cope with other kinds in the
    // list.
    config.entities.emplace_back(AnyBox(new ProjectileEntityTemplate()));
    return config;
}

TEST(Joining, LetsInOnlyWhatTheConfigurationAllows) {
    LoadedConfig loaded(OneCardAndGem());
    struct Case {
        const char* what;
        bool fair;
        std::function<void(WorldPlayerTO&)> change;
    };
    // The number is captured by value, because the returned function runs long after this call has
    // ended.
    const auto level = [](int number) {
        return [=](WorldPlayerTO& player) { player.characters[0]->card->level = number; };
    };
    const Case cases[] = {
        {"as it should be", true, [](auto&) {}},
        {"top level", true, level(2)},
        {"above the top level", false, level(3)},
        {"level 0", false, level(0)},
        {"unknown card", false, [](auto& player) { player.characters[0]->card->template_id = 9; }},
        {"no card", false, [](auto& player) { player.characters[0]->card = nullptr; }},
        {"too many cards", false,
         [](auto& player) { player.characters.push_back(player.characters[0]); }},
        {"a modifier of no gem", false, [](auto& player) { player.modifiers = {Adds(500)}; }},
        {"all that there is", true,
         [](auto& player) {
             // Both places of kind 2 hold a 6, the place of kind 1 holds the 5, and the 7 is the
             // perk. The order of the modifiers does not matter.
             player.modifiers = {Adds(6), Adds(5), Adds(7), Adds(6)};
         }},
        {"a gem in the places of others", false,
         [](auto& player) {
             // Two fives need two places of kind 1, and there is one; the free places of kind 2 do
             // not take this gem.
             player.modifiers = {Adds(5), Adds(5)};
         }},
        {"a perk that his heroes learn once", false,
         [](auto& player) {
             // Although two perks add 7, the higher one contains the lower, so the 7 counts once.
             player.modifiers = {Adds(7), Adds(7)};
         }},
        {"a booster", true, [](auto& player) { player.boosters_id = {"booster"}; }},
        {"more boosters than can run", false,
         [](auto& player) {
             player.boosters_id = {"booster", "booster"};
         }},
        {"unknown booster", false, [](auto& player) { player.boosters_id = {"other"}; }},
        {"endless name", false, [](auto& player) { player.name.assign(100000, 'x'); }},
    };
    const auto player = With<WorldPlayerTO>([](auto& made) {
        made.name = "Ada";
        made.modifiers = {Adds(5)};
        made.characters = {
            With<CharacterTO>([](auto& character) { character.card.Make().template_id = 1; })};
    });
    for (const Case& c : cases) {
        // The copy must reach down to the cards, because one case removes a card that later cases
        // need.
        WorldPlayerTO changed = player;
        c.change(changed);
        // The player is judged as he arrives, read from bytes and tied to the loaded root so that
        // his ids can be looked up.
        const auto arrived = FromBytes<WorldPlayerTO>(changed.ToBytes(), &loaded.Root());
        EXPECT_EQ(IsFair(*arrived, *loaded.operator->()), c.fair) << c.what;
    }
}

TEST(Joining, NamesStandOnOneLine) {
    // The line break and the spaces around it become one space, the ends are trimmed and the
    // exclamation mark goes.
    EXPECT_EQ(TidyName(" Ada\n Lovelace! "), "Ada Lovelace");
    EXPECT_EQ(TidyName(std::string(300, 'x')), std::string(24, 'x'));
}

TEST(Joining, TakesNoReplayAndNoDeveloperMatchFromTheNetwork) {
    GameConfig made;
    made.levels = {With<LevelTemplate>([](auto& level) {
        level.id = "arena";
        level.ruleset_id = "rules";
    })};
    made.levelRules.emplace_back(AnyBox(new LevelRuleTemplate));
    made.levelRules[0]->id = "rules";
    LoadedConfig loaded(made);
    WorldSetupTO setup;
    setup.SetRoot(loaded.Root());
    EXPECT_FALSE(AcceptNetworkSetup(setup, false)) << "no level";
    setup.level_id = "arena";
    setup.recording = Bytes{1};
    // A recording does not make the setup fail; it is taken out, and the match goes on without it.
    EXPECT_TRUE(AcceptNetworkSetup(setup, true));
    EXPECT_FALSE(setup.recording);
    setup.devMode = true;
    // The same setup passes or fails by the second argument alone: with true, devMode is refused.
    EXPECT_FALSE(AcceptNetworkSetup(setup, true));
    EXPECT_TRUE(AcceptNetworkSetup(setup, false));
}

TEST(Joining, GoesBackToAMatchWhileItIsRecentAndTheSame) {
    GameConfig made;
    made.levels = {With<LevelTemplate>([](auto& level) { level.id = "arena"; })};
    LoadedConfig loaded(made);
    MultiplayerConfig config;
    config.forceRejoinMatch = true;
    config.forceRejoinTimeFrameMsecs = 1000;
    MatchJoinInfoTO match;
    match.timeMsecs = 5000;
    match.cmsVersion = "1";
    match.engineVersion = "2";
    match.setup.Make().SetRoot(loaded.Root());
    match.setup->level_id = "arena";
    const auto canRejoin = [&](int64_t now, const char* cms = "1") {
        return CanRejoin(match, config, DateTime(milliseconds(now)), cms, "2");
    };
    // The match began at 5000 and the time frame is 1000, so 6000 is the last moment that counts.
    EXPECT_TRUE(canRejoin(6000));
    EXPECT_FALSE(canRejoin(6001));
    EXPECT_FALSE(canRejoin(6000, "other"));
    // A plain subtraction of the smallest number from 6000 would overflow, and the largest lies in
    // the future; neither may pass as recent.
    for (const int64_t damaged : {INT64_MIN, int64_t{-1}, INT64_MAX}) {
        match.timeMsecs = damaged;
        EXPECT_FALSE(canRejoin(6000)) << damaged;
    }
}

}  // namespace
}  // namespace grindle
