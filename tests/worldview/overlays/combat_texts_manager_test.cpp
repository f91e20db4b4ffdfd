/*
 * Feeds hits and effects into a running match and checks the texts and sounds that the manager
 * makes of them. Hit reports damage straight to the user's abilities, without a real attack, and
 * Values reads back the numbers on show. Words come from the dizzy effect instead, which is added
 * to its victims together with the cast that caused it. Changes to the content are made before
 * Start.
 */
#include "worldview/overlays/combat_texts_manager.h"

#include "config/gameplay/abilities.h"
#include "config/gameplay/effects.h"
#include "config/ui/match.h"
#include "simulation/combat/cast_data.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/effects/entity_effects.h"
#include "worldview/overlays/overlay_fixture.h"

namespace grindle {
namespace {

class CombatTextsTest : public OverlayTest {
  protected:
    CombatTextsTest() {
        content.AddAbility("hit").output.Make();
        content.AddEffect("dizzy").displayText = "Dizzy!";
    }
    const std::vector<CombatText*>& Texts() { return scope->Get<CombatTextsManager>().Texts(); }
    // The user hits the other player.
    void Hit(int damage) {
        Entity& user = Hero(1);
        CastData& cast = World().lifetimes.Make<CastData>(
            user, *match->config->GetAbilityById("hit")->output, Hero(2));
        CastDataTarget& target = cast.Targets[0];
        target.RawProducedDamage = target.ReceivedDamage = FixedNumber::FromInt(damage);
        user.Abilities->PostProducedDamage.Dispatch(cast, target);
        Run(0.05);
    }
    std::vector<float> Values() {
        std::vector<float> values;
        for (const CombatText* text : Texts()) values.push_back(text->DamageValue());
        return values;
    }
};

TEST_F(CombatTextsTest, HitsThatFollowEachOtherMakeOneNumber) {
    Start();
    Hit(0);  // nothing to show
    Hit(30);
    Run(0.05);
    // This comes 0.1 seconds after the 30 and joins it, 30 + 45 = 75. The 5 further down comes 0.4
    // seconds after this one and gets a text of its own.
    Hit(45);
    Hit(-20);  // healing stays apart
    EXPECT_EQ(Values(), (std::vector<float>{75, -20}));
    EXPECT_EQ(Texts()[0]->text->Text(), "75");
    EXPECT_EQ(Texts()[1]->text->Text(), "20");
    Run(0.3);
    Hit(5);
    EXPECT_EQ(Values(), (std::vector<float>{75, -20, 5}));
    Run(0.8);
    EXPECT_EQ(Values(), (std::vector<float>{5}));
}

TEST_F(CombatTextsTest, KeepClearOfEachOtherAndNeverGrowToMany) {
    Start();
    // The signs alternate so that no hit joins the one before it. All 14 fall within 0.7 seconds,
    // yet only ten texts may be left.
    for (int i = 0; i < 14; ++i) Hit(i % 2 ? 10 : -10);
    const auto& shown = Texts();
    EXPECT_EQ(shown.size(), 10u);
    for (const CombatText* text : shown) {
        for (const CombatText* other : shown) {
            EXPECT_TRUE(text == other || text->Cell != other->Cell);
        }
    }
}

TEST_F(CombatTextsTest, HitsAreHeardOneAfterTheOther) {
    content.config.uiInGame->feedback.Make().hitPingSound = "ping";
    content.config.uiInGame->feedback->hitPingMinTimeSpacing = 0.12f;
    Start();
    std::vector<double> pings;
    engine.audio.observer = [&](const AudioPost& post) {
        if (post.event == "ping") pings.push_back(engine.time.game);
    };
    // The hits are 0.05 seconds apart, closer than the spacing of 0.12, so the sounds have to wait
    // their turn; none of the four may be dropped.
    for (int i = 0; i < 4; ++i) Hit(10);
    Run(1);
    ASSERT_EQ(pings.size(), 4u);
    for (size_t i = 1; i < pings.size(); ++i) EXPECT_GT(pings[i], pings[i - 1] + 0.12);
}

// After a pause the match catches up with all that has happened meanwhile.
TEST_F(CombatTextsTest, NothingIsToldOfAHiddenMatch) {
    content.config.uiInGame->feedback.Make().hitPingSound = "ping";
    Start();
    int pings = 0;
    engine.audio.observer = [&](const AudioPost& post) { pings += post.event == "ping"; };
    {
        // The pause lasts until the end of this block. The run after it shows that the sounds were
        // not merely put off.
        const auto pause = scope->Get<WorldView>().Pause();
        for (int i = 0; i < 4; ++i) Hit(10);
        EXPECT_TRUE(Texts().empty());
    }
    Run(0.5);
    EXPECT_EQ(pings, 0);
}

// One cast slows several: each of them is told to be slow, and nobody else.
TEST_F(CombatTextsTest, WordsStandOverWhomTheyAreAbout) {
    content.Rules().maxPlayers = 4;
    Start(4);
    const auto& effect = *match->config->GetEffectById("dizzy");
    const auto strike = [&](int caster, std::initializer_list<int> victims) {
        CastData& cast = World().lifetimes.Make<CastData>(
            Hero(caster), *match->config->GetAbilityById("hit")->output, Hero(*victims.begin()));
        for (const int victim : victims) {
            cast.Targets.push_back({.Target = Hero(victim)});
            Hero(victim).Effects->Add(effect, &Hero(caster), Hero(caster).Modifiers, &cast);
        }
        Run(0.05);
        std::vector<SceneObject*> told;
        for (const CombatText* text : Texts()) told.push_back(text->Tracked());
        // Long enough for the words to go, so that the next strike finds only its own.
        Run(3);
        return told;
    };
    const auto over = [&](int hero) { return &ViewOf(Hero(hero)).Object(); };
    // The user is hero 1. He is told about both victims of his own cast, but of another's cast
    // only what hits himself, so hero 3 gets no words.
    EXPECT_EQ(strike(1, {2, 4}), (std::vector{over(2), over(4)}));
    EXPECT_EQ(strike(2, {3, 1}), std::vector{over(1)});
    EXPECT_TRUE(strike(2, {3}).empty());
}

TEST_F(CombatTextsTest, WordsEndWithTheirHero) {
    Start();
    const auto make = [&] {
        CastData& cast = World().lifetimes.Make<CastData>(
            Hero(1), *match->config->GetAbilityById("hit")->output, Hero(2));
        Hero(2).Effects->Add(*match->config->GetEffectById("dizzy"), &Hero(1), Hero(1).Modifiers,
                             &cast);
        Run(0.05);
    };
    make();
    ASSERT_EQ(Texts().size(), 1u);
    EXPECT_EQ(Texts()[0]->text->Text(), "Dizzy!");
    // Only the view's object goes; the words must not outlive what they follow.
    ViewOf(Hero(2)).Object().Destroy();
    Run(0.1);
    EXPECT_TRUE(Texts().empty());
}

}  // namespace
}  // namespace grindle
