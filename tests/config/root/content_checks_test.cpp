/*
 * Feeds small hand-made configs to the content checkers and compares the sentences they return,
 * word for word and in order. The first and last tests build records in code; the two between read
 * JSON, which keeps records that name each other short. The first three configs mix faulty records
 * with sound ones, so a check that reports too much fails just like one that reports too little.
 * In the first two tests the expected order differs from the order in which records are added, so
 * a new case has to go where the checker puts it.
 */
#include <gtest/gtest.h>

#include "config/gameplay/abilities.h"
#include "config/gameplay/effects.h"
#include "config/gameplay/effects_movement.h"
#include "config/gameplay/gear.h"
#include "config/gameplay/level_rules.h"
#include "config/gameplay/levels.h"
#include "config/meta/levelling.h"
#include "contentpack/checks.h"
#include "protostore/json/tessel_json.h"
#include "support/record.h"

namespace grindle {
namespace {

// Every fault that no reference shows, with the place where it is to be mended.
TEST(ContentChecks, NameWhatWouldBreakAMatchAMenuOrALogin) {
    GameConfig config;
    config.levelRules.push_back(With<LevelRuleTemplate>([](auto& rule) { rule.id = "idle"; }));
    config.levels.push_back(With<LevelTemplate>([](auto& level) {
        level.id = "void";
        // The scene hall is added below, so this link holds and the expected list has no line for
        // it, unlike the links left empty.
        level.scene_id = "hall";
    }));
    config.levelScenes.push_back(With<LevelSceneTemplate>([](auto& scene) {
        scene.id = "hall";
        scene.scene = "Level";
        scene.startingMusic = "polka";
    }));
    config.playerLevels.push_back(With<PlayerLevelTemplate>([](auto& level) {
        level.id = "first";
        // It is the only row, and rows have to count up from 1, hence "is 2 where 1 is next".
        level.level = 2;
    }));
    // Makes an effect that one ability sets off and that then casts another. The two ids form a
    // chain from effect to effect, which the check for endless loops has to follow.
    const auto addMines = [&](const char* id, const char* setOffBy, const char* cast) {
        config.effects.push_back(With<EffectTemplate>([&](auto& effect) {
            effect.id = id;
            effect.proximityDetonation.Make().landingAbility_id = setOffBy;
            effect.proximityDetonation->produceAbility_id = cast;
        }));
    };
    // The shortest loop: it casts blast, and blast sets it off again.
    addMines("mines", "blast", "blast");
    // Nothing here casts throw, so this effect can start the loop of mines but is not part of one,
    // and must not be reported.
    addMines("harmless", "throw", "blast");
    // A loop through two effects and a sub-ability: one casts flash, flash carries smoke, smoke
    // sets off other, other casts spark, and spark sets off one again. Both effects are reported.
    addMines("one", "spark", "flash");
    addMines("other", "smoke", "spark");
    config.abilities.push_back(With<AbilityTemplate>([](auto& ability) {
        ability.id = "blast";
        ability.animationTrigger = "wsing";
        ability.output.Make().sfxOnTarget = "bang";
    }));
    config.abilities.push_back(With<AbilityTemplate>([](auto& ability) {
        ability.id = "flash";
        ability.output.Make().subAbilities_id = {"smoke"};
    }));
    // Neither gear gets an id, so the fault calls its gear 0, and only the model path tells which
    // of the two is meant.
    for (const char* model : {"gear/bow", "gear/empty"}) {
        config.gears.push_back(
            With<GearTemplate>([&](auto& gear) { gear.leftWeaponPrototype_id = model; }));
    }
    // What counts as present outside the config. Polka, wsing and gear/empty are in none of these
    // lists and are reported, while bang and gear/bow pass.
    const Names names{
        .sounds = {"bang"}, .music = {"match"}, .triggers = {"swing"}, .models = {"gear/bow"}};
    const std::vector<std::string> expected{
        "AbilityTemplate blast.animationTrigger names \"wsing\", which is not there",
        "LevelRuleTemplate idle.steps is missing",
        "EffectTemplate mines.proximityDetonation.produceAbility_id would set itself off for ever",
        "EffectTemplate one.proximityDetonation.produceAbility_id would set itself off for ever",
        "EffectTemplate other.proximityDetonation.produceAbility_id would set itself off for ever",
        "LevelTemplate void.ruleset_id is missing",
        "LevelTemplate void.levelSettings_id is missing",
        "LevelTemplate void.scoring_id is missing",
        "LevelTemplate void.loadingScreen_id is missing",
        "LevelTemplate void.typeIcon_id is missing",
        "LevelTemplate void.description is missing",
        "GearTemplate 0.leftWeaponPrototype_id names \"gear/empty\", which shows nothing",
        "LevelSceneTemplate hall.startingMusic names \"polka\", which is not there",
        "PlayerLevelTemplate first.level is 2 where 1 is next",
        "uiFrontEnd is missing, and no screen works",
        "GameplaySettings is missing, and no match starts",
        "Settings.versioning is empty, and nobody may log in"};
    EXPECT_EQ(FindGameFaults(config, names), expected);
}

TEST(ContentChecks, NameThingsThatNothingLeadsTo) {
    TesselRoot root;
    // Entity 1 is named by throw, and throw by gear 1, so neither is expected as lost although
    // nothing names gear 1 itself. Yard and cellar are both outside the arena, but only yard is
    // expected; apart from the id they differ in the tag, 1 against 2.
    auto read = TesselJson::Deserialize<GameConfig>(R"({
      "entities": [{"_type": "ProjectileEntityTemplate", "id": 1}, {"_type": "PowerupEntityTemplate", "id": 2}],
      "abilities": [{"id": "throw", "output": {"spawnEntity_id": 1}}],
      "gears": [{"id": 1, "primaryAbility_id": "throw", "owners_id": []}],
      "levels": [{"id": "hall", "tags_id": [1]}, {"id": "yard", "tags_id": [1]}, {"id": "cellar", "tags_id": [2]}],
      "arenas": [{"id": "first", "levels_id": ["hall"]}]
    })",
                                                    TesselJson::Unknown::Refuse, &root);
    const std::shared_ptr<GameConfig> config(read.Release());
    root.Register(config, true);
    EXPECT_EQ(
        FindLostThings(*config),
        (std::vector<std::string>{"PowerupEntityTemplate 2 is named nowhere, so nobody meets it",
                                  "LevelTemplate yard is named nowhere, so nobody meets it",
                                  "GearTemplate 1 is named nowhere, so nobody meets it"}));
}

TEST(ContentChecks, NameLanguagesThatAreNotComplete) {
    // The German text for play is filed under ger. That one slip shows twice: as a key that is no
    // language, and as a text that de lacks. Quit has both keys, so the count stays at 1.
    const auto texts = TesselJson::Deserialize<LangConfig>(R"({
      "languages": [{"id": "en", "enabled": true, "defaultCulture": "en-GB"}, {"id": "de", "enabled": true}],
      "translations": [
        {"id": "play", "translations": [{"key": "en", "value": "Play"}, {"key": "ger", "value": "Los"}]},
        {"id": "quit", "translations": [{"key": "en", "value": "Quit"}, {"key": "de", "value": "Ende"}]}
      ]
    })");
    EXPECT_EQ(FindTextFaults(*texts),
              (std::vector<std::string>{
                  "Translation play is written in \"ger\", which is no language",
                  "LanguageConfig de.defaultCulture is not known, and so not how it writes numbers",
                  "LanguageConfig de lacks 1 texts, play first"}));
}

TEST(ContentChecks, NameNewsThatNobodyWouldSee) {
    NewsConfig news;
    news.stories.push_back(With<NewsFeedStory>([](auto& story) {
        story.id = "a|b";
        // Only the start is set. The end keeps its default, which lies before 2 and so is
        // reported.
        story.startTimeMsecs = 2;
    }));
    const std::vector<std::string> expected{
        "NewsFeedTemplate default is missing, and so is the look of many stories",
        "NewsFeedStory a|b.id cannot be remembered as seen", "NewsFeedStory a|b.items is missing",
        "NewsFeedStory a|b.endTimeMsecs is before it starts"};
    EXPECT_EQ(FindNewsFaults(news), expected);
}

}  // namespace
}  // namespace grindle
