/*
 * Checks how damage and healing become numbers on the screen: which hits are added up, how long a
 * number stays, and that no two share a cell. Hit raises the event of the user's hero by hand, so
 * no fight is simulated. Time passes only in Wait, which runs a frame and then updates the texts.
 */
#include "match/hud/combat_texts.h"

#include <gtest/gtest.h>

#include "config/gameplay/abilities.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "match/runtime/world_sceno_hooks.h"
#include "simulation/combat/cast_data.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/support/test_match.h"

namespace grindle {
namespace {

class CombatTextsTest : public testing::Test {
  protected:
    CombatTextsTest() {
        content.AddAbility("hit").output.Make();
        match = std::make_unique<TestMatch>(content);
        match->Start();
        scope.Install([&] {
            scope.BindInstance((*match)[0].world);
            scope.BindSingle<WorldScenoHooks>();
        });
        texts =
            std::make_unique<CombatTexts>((*match)[0].world, scope.Get<WorldScenoHooks>(), engine);
        Wait(0.01);
    }
    void Wait(double seconds) {
        engine.RunFrame(seconds);
        texts->Update();
    }
    // The user hits the other player.
    void Hit(int damage) {
        Entity& user = (*match)[0].HeroOf(1);
        CastData& cast = user.World->lifetimes.Make<CastData>(
            user, *match->config->GetAbilityById("hit")->output, (*match)[0].HeroOf(2));
        CastDataTarget& target = cast.Targets[0];
        // Both amounts are equal, so the number is the same whichever of them is shown.
        target.RawProducedDamage = target.ReceivedDamage = FixedNumber::FromInt(damage);
        user.Abilities->PostProducedDamage.Dispatch(cast, target);
    }
    std::vector<float> Values() const {
        std::vector<float> values;
        for (const auto& text : texts->Texts()) values.push_back(text.value);
        return values;
    }

    TestContent content;
    // Members are destroyed in reverse order, so the texts go before the scope, the engine and the
    // match they were built from.
    std::unique_ptr<TestMatch> match;
    Engine engine;
    Container scope;
    std::unique_ptr<CombatTexts> texts;
};

TEST_F(CombatTextsTest, HitsThatFollowEachOtherMakeOneNumber) {
    Hit(0);  // nothing to show
    Hit(30);
    Wait(0.1);
    Hit(45);
    Hit(-20);  // healing stays apart
    // 30 and 45 are 0.1 s apart and make 75. After 0.3 s more, a hit of 5 starts a number of its
    // own.
    EXPECT_EQ(Values(), (std::vector<float>{75, -20}));
    Wait(0.3);
    Hit(5);
    EXPECT_EQ(Values(), (std::vector<float>{75, -20, 5}));
    Wait(0.8);
    EXPECT_EQ(Values(), (std::vector<float>{5}));
}

TEST_F(CombatTextsTest, KeepClearOfEachOther) {
    // Each round takes about 0.07 s, so 24 hits of both kinds fall within 0.85 s and crowd the
    // space.
    for (int i = 0; i < 12; ++i) {
        Hit(10);
        Wait(0.05);
        Hit(-10);
        Wait(0.0201);
    }
    const auto& shown = texts->Texts();
    EXPECT_LE(shown.size(), 10u);
    EXPECT_GE(shown.size(), 4u);
    for (const auto& text : shown) {
        for (const auto& other : shown) {
            EXPECT_TRUE(&text == &other || text.cell != other.cell);
        }
    }
}

}  // namespace
}  // namespace grindle
