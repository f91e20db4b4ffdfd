/*
 * Checks what a player sees of his weapons: cooldowns as rings and as a list, a warning, the form
 * and length of the aim, and the button of the ultimate. Each test starts the match of
 * ControlsTest, then shows a panel or places a mark with the services of the scope. It changes the
 * simulation or HeroActions directly, and mostly runs a short moment before it looks, since the
 * displays follow in their own frames.
 */
#include "app/features/game_features.h"
#include "config/gameplay/abilities.h"
#include "config/gameplay/gear.h"
#include "config/root/game_config.h"
#include "match/controls/controls_fixture.h"
#include "match/hud/abilities/abilities_hud.h"
#include "match/hud/abilities/hero_marks.h"
#include "match/hud/abilities/player_world_space_ui.h"
#include "match/hud/abilities/ultimate_button.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/entity_ultimate_charge.h"
#include "simulation/entities/entity_character_input.h"
#include "simulation/entities/entity_position.h"

namespace grindle {
namespace {

using enum WeaponTypeAssignment;

class AbilityDisplaysTest : public ControlsTest {
  protected:
    // Adds a mark to the world, with the services of the match.
    template <class T>
    T& Place(SceneObject& object) {
        scope->Inject(object);
        Run(0.05);
        return *object.Get<T>();
    }
    void Cool(const char* ability, int seconds) {
        // The value goes into the world of every client, so that their copies of the hero stay
        // alike. The state is used unchecked, so the hero must have the ability.
        for (const auto& client : match->clients) {
            Entity& hero = client->HeroOf(1);
            hero.Abilities->TryGetState(*match->config->GetAbilityById(ability))->CooldownLeft =
                FixedNumber::FromInt(seconds);
        }
    }
};

// --- Cooldowns

TEST_F(AbilityDisplaysTest, TheFirstWeaponOfARingFillsIt) {
    content.config.uiInGame.Make().overlay.Make().worldSpaceCooldownRings = true;
    content.Ability("shot").cooldown = Value(4);
    content.Ability("blast").cooldown = Value(4);
    Start();
    SceneObject& object = engine.Create("rings", root);
    auto& marks = object.Add<PlayerWorldSpaceUICooldownRings>();
    SceneObject& child = engine.Create("ring", &object);
    UiImage& ring = child.Add<UiImage>();
    marks.cooldownRings = {&ring};
    Place<PlayerWorldSpaceUICooldownRings>(object);
    EXPECT_FALSE(child.Active());
    Cool("blast", 3);
    Run(0.05);
    EXPECT_FALSE(child.Active()) << "it is the ring of the first weapon, and that is ready";
    Cool("shot", 3);
    Run(0.05);
    EXPECT_TRUE(child.Active());
    // Three of the four seconds are left, so a quarter is done: 1 - 3/4 = 0.25.
    EXPECT_FLOAT_EQ(ring.FillAmount(), 0.25f);  // at once, and gently from then on
    Cool("shot", 2);
    Run(0.05);
    EXPECT_FLOAT_EQ(ring.FillAmount(), 0.5f) << "a large change is no gentle one";
    // Cool takes whole seconds only, so 1.60 s is set by hand. The ring now aims for 1 - 1.6/4 =
    // 0.6, a step of just 0.1 from 0.5, and is halfway there after one short run.
    for (const auto& client : match->clients) {
        client->HeroOf(1)
            .Abilities->TryGetState(*match->config->GetAbilityById("shot"))
            ->CooldownLeft = FixedNumber::FromTwoDecimal(160);
    }
    Run(0.05);
    EXPECT_NEAR(ring.FillAmount(), 0.55f, 0.001f);
    // Without filling up, the ring shows the share that is left: 1/4 = 0.25, where it would
    // otherwise be 0.75.
    scope->Get<GameFeatures>().Instance.UI_CooldownRingFillsUp = false;
    Cool("shot", 1);
    Run(0.05);
    EXPECT_FLOAT_EQ(ring.FillAmount(), 0.25f);
}

TEST_F(AbilityDisplaysTest, EachWeaponThatWaitsIsListed) {
    Start();
    auto& hud = Show<AbilitiesHud>("hud/abilities");
    hud.cooldownsHolder = &engine.Create("list", &hud.Object());
    SceneObject& item = engine.Create("item", &hud.Object());
    // The test brings its own list and entry, whose label holds the text that is read back below.
    hud.cooldownsPrototype = &item.Add<AbilitiesHudCooldown>();
    hud.cooldownsPrototype->text = &item.Add<Label>();
    const auto listed = [&] {
        Run(0.05);
        std::string numbers;
        for (const SceneObject* each : hud.cooldownsHolder->Children()) {
            // Entries that are hidden do not count as listed.
            if (each->Active()) numbers += each->Get<Label>()->Text();
        }
        return numbers;
    };
    EXPECT_EQ(listed(), "");
    Cool("blast", 1);
    EXPECT_EQ(listed(), "2");
}

TEST_F(AbilityDisplaysTest, WhoTriesAWeaponTooEarlyIsTold) {
    Start();
    auto& hud = Show<AbilitiesHud>("hud/abilities");
    Run(0.05);
    EXPECT_FALSE(hud.abilityOnCooldownWarning->Active());
    scope->Get<UserTriedWeaponOnCooldown>().Dispatch();
    // The warning comes up within Dispatch itself, so no frame is run before this check.
    EXPECT_TRUE(hud.abilityOnCooldownWarning->Active());
    Run(2);
    EXPECT_FALSE(hud.abilityOnCooldownWarning->Active());

    // The weak reference turns false once the panel is destroyed, so it can still be asked after
    // the user's view has moved to hero 2.
    const Weak<AbilitiesHud> shown = &hud;
    scope->Get<WorldScenoHooks>().SetUserEntityView(scope->Get<WorldView>().Get(&Hero(2)));
    Run(0.05);
    EXPECT_FALSE(shown) << "the next hero has one of his own";
}

// --- The aim

TEST_F(AbilityDisplaysTest, TheAimHasTheFormOfTheWeapon) {
    content.Ability("shot").width = Value(2);
    Start();
    auto& aim = Place<PlayerWorldSpaceUI>(
        engine.Instantiate(*prototypes.Find("hud/aim"), root, scope.get()));
    const auto shown = [&] {
        Run(0.05);
        std::string forms;
        // The names of all active shapes are strung together, so an equal text also proves that
        // the other shapes are hidden.
        for (const auto& [name, shape] : {std::pair<const char*, AimShape*>{"cone", aim.coneAimer},
                                          {"area", aim.locationalAimer},
                                          {"strip", aim.directionAimer}}) {
            if (shape->Object().Active()) forms += name;
        }
        return forms + (aim.aimLine->aimLineReady->Object().Active() ? " line" : "");
    };
    HeroActions& hero = scope->Get<HeroActions>();
    hero.StartAim(hero, Secondary);
    EXPECT_EQ(shown(), "");
    // StartAim alone shows nothing. The shape and the line appear once Aim has given a direction
    // and a distance.
    hero.Aim(hero, FVector::FromUnreliable(1, 0), FixedNumber::FromInt(3));
    EXPECT_EQ(shown(), "cone line");
    // The slice is a part of a full circle, here 60 of 360 degrees, or one sixth.
    EXPECT_FLOAT_EQ(aim.coneAimer->coneAimSlices[0]->FillAmount(), 60 / 360.0f);
    hero.StartAim(hero, Primary);
    hero.Aim(hero, FVector::FromUnreliable(1, 0), FixedNumber::FromInt(3));
    EXPECT_EQ(shown(), "strip line");
    // The width of 2 is set in this test, the length of 10 is the reach set by ControlsTest.
    EXPECT_EQ(aim.directionAimer->directionSize->Size(), glm::vec2(2, 10));
    hero.EndAim(hero);
    EXPECT_EQ(shown(), "");
}

TEST_F(AbilityDisplaysTest, TheSightLineEndsAtTheFirstWall) {
    Start();
    auto& aim = Place<PlayerWorldSpaceUI>(
        engine.Instantiate(*prototypes.Find("hud/aim"), root, scope.get()));
    const float hero = Hero(1).Positioning->ViewPredictedPosition.X().FloatValue();
    // To the right the way is free, so the line ends at the full reach of 10. To the left it stops
    // at x = -14.75. The aim is only 1 long both times, so the end does not depend on it.
    for (const auto& [direction, end] : {std::pair(1, hero + 10), {-1, -14.75f}}) {
        HeroActions& actions = scope->Get<HeroActions>();
        actions.StartAim(actions, Primary);
        actions.Aim(actions, FVector::FromUnreliable(static_cast<float>(direction), 0),
                    FixedNumber::One);
        Run(0.05);
        EXPECT_NEAR(aim.aimLine->aimLineReady->to.x, end, 0.05f);
    }
}

// --- The ultimate

TEST_F(AbilityDisplaysTest, AClickThatComesALittleEarlyStartsTheUltimate) {
    content.Gear().ultimate.emplace_back(EntityUltimateConfig());
    Start();
    SceneObject& object = engine.Create("ultimate", &scope->Get<GameRootUI>().HudLayer());
    object.Add<UiRect>();
    object.Add<UltimateButton>().ultimateReady = &engine.Create("ready", &object);
    auto& button = Place<UltimateButton>(object);
    const auto charge = [&](int amount) {
        for (const auto& client : match->clients) {
            client->HeroOf(1).UltimateCharge->SetCharge(FixedNumber::FromInt(amount));
        }
        Run(0.05);
    };
    charge(19);
    EXPECT_FALSE(button.ultimateReady->Active());
    // Empties the outbox, so that the next text holds only what the click has caused.
    Sent();
    // The click comes one short of the 20 that are needed. It is kept for a while: the charge is
    // full about 0.25 s later, and the command goes out then. Further down 0.6 s pass, and the
    // click is forgotten.
    button.OnClick({});
    Run(0.2);
    EXPECT_EQ(Sent(), "");
    charge(20);
    EXPECT_EQ(Sent(), "use StartUltimate");
    EXPECT_TRUE(button.ultimateReady->Active());

    charge(0);
    button.OnClick({});
    Run(0.6);
    charge(20);
    EXPECT_EQ(Sent(), "") << "much too early";
    // The charge is still full here, so it is the pointer of a finger that keeps this click from
    // counting, not a lack of charge.
    button.OnClick({.pointer = 0});
    EXPECT_EQ(Sent(), "") << "fingers have their own control";
}

}  // namespace
}  // namespace grindle
