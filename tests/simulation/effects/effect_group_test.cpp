/*
 * Checks when an effect begins, repeats, ends and gives way to another of its kind, by watching
 * values on a hero. Each test fills a TestContent, starts a TestMatch from it, and lets frames
 * pass between its checks. The shield total of player 1's hero, read in the first client's world,
 * is the usual gauge. One second is 15 frames here, and giving an effect takes a frame of its own,
 * which the frame counts below allow for.
 */
#include "simulation/effects/effect_group.h"

#include <gtest/gtest.h>

#include "config/gameplay/abilities.h"
#include "config/gameplay/effects.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/gear.h"
#include "config/gameplay/modifiers.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/world_ability_outputs.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_position.h"
#include "simulation/support/test_match.h"

namespace grindle {
namespace {

// Effects are watched by the shield that they give.
EffectTemplate& AddShield(TestContent& content, const std::string& id, int amount) {
    EffectTemplate& effect = content.AddEffect(id);
    effect.shield.Make().amount = Value(amount);
    return effect;
}

// The hero gives the effect to himself, with his own modifiers. It happens in every client's
// world, since a change made in one alone would set the worlds apart.
void Give(TestMatch& match, const std::string& effect) {
    match.RunWith([&](TestClient& client) {
        Entity& hero = client.HeroOf(1);
        hero.Effects->AddSelf({client.world.Setup.Config.GetEffectById(effect)}, hero.Modifiers);
    });
}

int ShieldOf(TestMatch& match) {
    return match[0].HeroOf(1).TotalShield().IntValue();
}

TEST(EffectGroup, WaitsAndRunsForItsTime) {
    using Changes = std::vector<std::pair<int, int>>;  // frame since it was given, shield
    TestContent content;
    AddShield(content, "late", 10).delay = Value(1);
    AddShield(content, "brief", 10).lifeTime = Value(1);
    TickingEffectTemplate& pulse = content.AddEffect("pulse").ticking.Make();
    pulse.intervalSecs = Value(1);
    pulse.output.Make().shield.Make().amount = Value(5);
    struct {
        const char* effect;
        Changes expected;
    } const rows[] = {
        {"late", {{16, 10}}},
        {"brief", {{1, 10}, {16, 0}}},
        {"pulse", {{16, 5}, {31, 10}}},
    };
    for (const auto& row : rows) {
        TestMatch match(content);
        match.Start();
        Give(match, row.effect);
        Changes changes;
        // Frame 1 is the one in which the effect was given, so a delay of one second shows at 1 +
        // 15 = 16, and a second pulse at 31. Only changes are noted, so a shield that comes too
        // early or flickers spoils the list.
        for (int frame = 1, last = 0; frame <= 40; ++frame, match.Run()) {
            if (ShieldOf(match) != last) changes.emplace_back(frame, last = ShieldOf(match));
        }
        EXPECT_EQ(changes, row.expected) << row.effect;
    }
}

TEST(EffectGroup, MeetsAnotherOfItsKind) {
    struct {
        EffectConflictStrategy strategy;
        int shieldOfBoth, afterTheFirst;
    } const rows[] = {
        {EffectConflictStrategy::Cancel, 10, 0},
        {EffectConflictStrategy::TakeMaxLifetime, 10, 10},
        {EffectConflictStrategy::Add, 20, 10},
    };
    for (const auto& row : rows) {
        TestContent content;
        EffectTemplate& guard = AddShield(content, "guard", 10);
        guard.lifeTime = Value(2);
        guard.conflictStrategy = row.strategy;
        TestMatch match(content);
        match.Start();
        Give(match, "guard");
        // The first guard lasts 30 frames and the second comes about halfway. After 20 more frames
        // the first one's own time is over, so what is left then is due to the second; after
        // another 20 both are over.
        match.Run(15);
        Give(match, "guard");
        EXPECT_EQ(ShieldOf(match), row.shieldOfBoth);
        match.Run(20);
        EXPECT_EQ(ShieldOf(match), row.afterTheFirst);
        match.Run(20);
        EXPECT_EQ(ShieldOf(match), 0);
    }
}

TEST(EffectGroup, IsUsedUp) {
    TestContent content;
    // Hits of 1 cannot wear down 1000 in nine uses, so the shield can vanish only because its
    // effect was used up.
    AddShield(content, "hits", 1000).removeAfterHits = 2;
    EffectTemplate& shots = AddShield(content, "shots", 1000);
    shots.removeAfterAttacks = 2;
    shots.removeAfterAttacksWeapon = {WeaponTypeAssignment::Secondary};
    content.Ability("blast").cooldown = Value(0);
    content.Ability("blast").preCast = Value(0);
    const auto count = [&](const char* effect, const std::function<void(Entity&)>& use) {
        TestMatch match(content);
        match.Start();
        Give(match, effect);
        int uses = 0;
        // The limit of 9 ends the loop if the effect is not used up; the count is then wrong and
        // the check fails.
        for (; ShieldOf(match) > 0 && uses < 9; ++uses) {
            match.RunWith([&](TestClient& client) { use(client.HeroOf(1)); });
        }
        return uses;
    };
    AbilityOutput hit;
    hit.damage.Make().damageMin = Value(1);
    EXPECT_EQ(count("hits",
                    [&](Entity& hero) {
                        hero.World->AbilityOutputs->DeployDirectOutput(&hit, hero, hero);
                    }),
              2);
    EXPECT_EQ(count("shots",
                    [&](Entity& hero) {
                        // Both weapons are used each time, but only the secondary may count: if
                        // the primary did too, the effect would be gone after one use and not two.
                        hero.Abilities->UseWeapon(WeaponTypeAssignment::Primary, FVector(), 0);
                        hero.Abilities->UseWeapon(WeaponTypeAssignment::Secondary, FVector(), 0);
                    }),
              2);
}

// Each effect takes back its own change.
TEST(EffectGroup, ChangesValuesWhileItRuns) {
    TestContent content;
    // Two slows have to run side by side here. Each halves the speed, so both together leave a
    // quarter.
    content.config.effects[0]->conflictStrategy = EffectConflictStrategy::Add;
    TestMatch match(content);
    match.Start();
    const auto speed = [&] {
        const Entity& hero = match[0].HeroOf(1);
        // The raw number is compared exactly, so a change that is taken back with a rounding error
        // would show.
        return ValueModifierUtils::GetModified(hero.Template.speed, hero.Modifiers).RawValue;
    };
    const int64_t whole = speed();
    Give(match, "slow");
    match.Run(15);
    Give(match, "slow");
    EXPECT_EQ(speed(), whole / 4);
    match.Run(18);
    EXPECT_EQ(speed(), whole / 2);
    match.Run(15);
    EXPECT_EQ(speed(), whole);
}

TEST(EffectGroup, ComesWithTheHeroAndItsGear) {
    TestContent content;
    AddShield(content, "armour", 10).locking.Make().lockMovement = true;
    AddShield(content, "skin", 5);
    // Nothing is given by hand in this test: both shields must be there once the match has
    // started, 10 from the gear and 5 from the hero.
    content.Gear().passiveEffects_id = {"armour"};
    content.Entity(TestContent::kHero).passiveEffects_id = {"skin"};
    TestMatch match(content);
    match.Start();
    EXPECT_EQ(ShieldOf(match), 15);
    EXPECT_FALSE(match[0].HeroOf(1).Positioning->CanMove());
}

}  // namespace
}  // namespace grindle
