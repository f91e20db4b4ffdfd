#include "match/controls/button_control_item.h"

#include "app/features/game_features.h"
#include "config/gameplay/abilities.h"
#include "config/gameplay/effects.h"
#include "config/gameplay/effects_weapons.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/gameplay/gear.h"
#include "match/controls/controls_fixture.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/entity_ultimate_charge.h"
#include "simulation/entities/entity_character_input.h"
#include "simulation/entities/entity_position.h"

namespace grindle {
namespace {

using enum WeaponTypeAssignment;

TEST_F(ControlsTest, GesturesAreToldApart) {
    AddButton("press", 0, 0.25f).press = Primary;
    ButtonControlConfig& aimed = AddButton("aimed", 0.25f, 0.5f);
    aimed.tap = Secondary;
    aimed.release = Primary;
    AddButton("held", 0.5f, 0.75f).hold = Primary;
    ButtonControlConfig& flicked = AddButton("flicked", 0.75f, 1);
    flicked.swipe = Secondary;
    flicked.release = Primary;
    Start();

    struct Step {
        float x;  // from where the finger came down
        double seconds;
    };
    struct Case {
        const char* name;
        float x;
        std::vector<Step> way;
        const char* sent;
    };
    const Case cases[] = {
        {"press", 160, {{0, 0.05}}, "use Primary"},
        {"tap", 480, {{0, 0.1}}, "use Secondary"},
        {"a tap that slips a little", 480, {{20, 0.1}}, "use Secondary"},
        {"long, without an aim", 480, {{0, 0.4}}, ""},
        {"aimed", 480, {{40, 0.3}}, "use Primary"},
        {"aimed and thought better of", 480, {{60, 0.3}, {5, 0.2}}, ""},
        {"held", 800, {{0, 0.4}}, "hold Primary, let go Primary"},
        {"not held long enough", 800, {{0, 0.1}}, ""},
        {"flicked, which does not fire the aimed weapon as well",
         1120,
         {{90, 0.1}},
         "use Secondary"},
        {"slow, so it is an aim", 1120, {{10, 0.4}, {90, 0.1}}, "use Primary"},
    };
    for (const Case& touch : cases) {
        match->Run(20);
        Sent();
        Down(0, {touch.x, 300});
        for (const Step& step : touch.way) Move(0, {touch.x + step.x, 300}, step.seconds);
        Up(0, {touch.x + touch.way.back().x, 300});
        EXPECT_EQ(Sent(), touch.sent) << touch.name;
        EXPECT_EQ(Controls().AimingDistance, 0) << touch.name;
        EXPECT_EQ(Controls().ActiveAimingWeapon, None) << touch.name;
    }
}

// A weapon that charges is held, whatever its button was made for; only a tap fires it at once.
TEST_F(ControlsTest, WhatChargesIsHeld) {
    ButtonControlConfig& aimed = AddButton("aimed", 0, 1);
    aimed.tap = aimed.release = Primary;
    EffectTemplate& string = content.AddEffect("string");
    string.weaponSwitchByCharge.Make().weaponFrom = Primary;
    string.weaponSwitchByCharge->chargeSteps.emplace_back().Make().weaponTo = Primary;
    HeroTemplate().passiveEffects_id = {"string"};
    Start();
    Down(0, {480, 300});
    Move(0, {560, 300}, 0.5);
    Up(0, {560, 300});
    EXPECT_EQ(Sent(), "hold Primary, let go Primary");
    match->Run(20);
    Down(0, {480, 300});
    Up(0, {480, 300});
    EXPECT_EQ(Sent(), "use Primary");
}

// A thumb rolls when it is lifted: what counts is where it was a moment before.
TEST_F(ControlsTest, AShotGoesWhereTheThumbWasBeforeItWasLifted) {
    AddButton("aimed", 0.5f, 1).release = Primary;
    Start();
    Down(0, {900, 300});
    Move(0, {980, 300}, 0.5);
    Up(0, {900, 380});
    EXPECT_EQ(Sent(), "use Primary");
    EXPECT_GT(Controls().UserInputAim().X(), FixedNumber::FromTwoDecimal(95));
}

TEST_F(ControlsTest, OnlyAreasAreAimedNearer) {
    content.Ability("blast").aimingType = AimingType::Area;
    content.Ability("blast").distance = Value(10);
    AddButton("shot", 0, 0.5f).release = Primary;
    AddButton("blast", 0.5f, 1).release = Secondary;
    Start();
    HeroActions& hero = scope->Get<HeroActions>();
    for (const auto& [x, weapon, distance] :
         {std::tuple(200.0f, Primary, 10.0f), {900.0f, Secondary, 5.0f}}) {
        Down(0, {x, 300});
        Move(0, {x + 16.8f + 40, 300}, 0.4);  // half the stick's way, after its dead part
        const FVector way = hero.TargetOf(weapon) - Hero(1).Positioning->ViewPredictedPosition;
        EXPECT_NEAR(way.Magnitude().FloatValue(), distance, 0.1f);
        EXPECT_NEAR(way.Y().FloatValue(), 0, 0.1f);
        Up(0, {x, 300});
    }
}

TEST_F(ControlsTest, EachFingerHasItsOwnButton) {
    AddButton("aimed", 0.5f, 1).release = Primary;
    Start();  // with a stick on the left
    const auto runsTo = [&] {
        const auto& target = Hero(1).Positioning->ViewPredictedTargetPosition;
        return target ? *target - Hero(1).Positioning->ViewPredictedPosition : FVector();
    };
    Down(0, {200, 300});
    Down(1, {900, 300});
    Move(0, {260, 300});
    Move(1, {900, 370});
    EXPECT_GT(runsTo().X(), 1);
    EXPECT_GT(Controls().UserInputAim().Y(), FixedNumber::FromTwoDecimal(90));

    Up(0, {260, 300});  // the first one that came down
    EXPECT_EQ(runsTo(), FVector());
    Move(1, {970, 300});
    EXPECT_EQ(runsTo(), FVector()) << "the other thumb only aims";
    EXPECT_GT(Controls().UserInputAim().X(), FixedNumber::FromTwoDecimal(90));
    Down(2, {910, 500});  // a second finger on the same button
    Up(2, {910, 500});
    EXPECT_GT(Controls().AimingDistance, 0);
    EXPECT_EQ(Sent(), "");
    Up(1, {970, 300});
    EXPECT_EQ(Sent(), "use Primary");
}

TEST_F(ControlsTest, ATapWithTheOtherThumbDoesNotEndAnAim) {
    AddButton("aimed", 0.5f, 0.75f).release = Primary;
    ButtonControlConfig& other = AddButton("other", 0.75f, 1);
    other.tap = Secondary;
    other.release = Secondary;
    Start();
    Down(0, {700, 300});
    Move(0, {780, 300}, 0.4);
    const FixedNumber distance = Controls().AimingDistance;
    EXPECT_EQ(Controls().ActiveAimingWeapon, Primary);
    Down(1, {1100, 300});
    EXPECT_EQ(Controls().ActiveAimingWeapon, Secondary);
    Up(1, {1100, 300});
    EXPECT_EQ(Sent(), "use Secondary");
    EXPECT_EQ(Controls().ActiveAimingWeapon, Primary);
    EXPECT_EQ(Controls().AimingDistance, distance);

    Down(1, {1100, 300}, 0.4);  // rests there
    match->Run(20);
    Up(0, {780, 300});
    EXPECT_EQ(Sent(), "use Primary");
    EXPECT_EQ(Controls().ActiveAimingWeapon, Secondary);
    Up(1, {1100, 300});
    EXPECT_EQ(Controls().ActiveAimingWeapon, None);
}

// Views go at every pause, a moment before the buttons do.
TEST_F(ControlsTest, AButtonWhoseHeroIsNotSeenAnyMoreRests) {
    AddButton("flicked", 0.5f, 1).swipe = Secondary;
    AddButton("held", 0, 0.5f).hold = Primary;
    Start();
    Down(1, {300, 300});
    Move(1, {360, 300}, 0.4);
    Sent();
    Down(0, {900, 300});
    const auto pause = scope->Get<WorldView>().Pause();
    Run(0.05);
    Move(0, {1100, 300});
    EXPECT_EQ(Sent(), "let go Primary") << "but he lives on behind the menu";
}

TEST_F(ControlsTest, AnUltimateGoesWhereHeAims) {
    content.Gear().ultimate.emplace_back(EntityUltimateConfig());
    Start();
    HeroActions& actions = scope->Get<HeroActions>();
    for (int degrees = 0; degrees < 360; degrees += 25) {
        for (const auto& client : match->clients) {
            client->HeroOf(1).UltimateCharge->SetCharge(FixedNumber::FromInt(20));
        }
        match->Run(5);
        const float angle = glm::radians(static_cast<float>(degrees));
        const FVector way = FVector::FromUnreliable(std::cos(angle), std::sin(angle));
        ASSERT_TRUE(actions.Use(StartUltimate, actions.TargetOf(StartUltimate, way, {})));
        match->Run();
        EXPECT_GT(Hero(1).Facing().Dot(way), FixedNumber::FromTwoDecimal(95)) << degrees;
    }
}

TEST_F(ControlsTest, NothingSticksWhenATouchIsCutShort) {
    AddButton("held", 0.5f, 1).hold = Primary;
    Start();
    const auto hold = [&] {
        match->Run(20);
        Sent();
        Down(0, {900, 300});
        Move(0, {960, 300}, 0.4);
        EXPECT_EQ(Sent(), "hold Primary");
    };
    hold();
    auto lock = scope->Get<GameRootUI>().LockInteraction();
    EXPECT_EQ(Sent(), "let go Primary");
    EXPECT_EQ(Controls().AimingDistance, 0);
    lock.reset();
    Up(0, {960, 300});

    hold();
    engine.input.incoming.push_back({.kind = WindowEvent::Kind::Paused});
    Run(0.05);
    EXPECT_EQ(Sent(), "let go Primary");

    hold();
    panel->Object().Destroy();
    Run(0.05);
    EXPECT_EQ(Sent(), "let go Primary");
    EXPECT_EQ(Controls().ActiveAimingWeapon, None);
}

TEST_F(ControlsTest, WhatComesTooEarlyIsMadeUpFor) {
    ButtonControlConfig& button = AddButton("button", 0.5f, 1);
    button.tap = Primary;
    button.tapAutoDurationSecs = 0.5f;
    button.release = Secondary;
    button.queueAbilityForWeapon = Secondary;
    content.Settings().controlQueueWeaponAbilityTimeSecs = 0.5f;
    Start();
    int refusals = 0;
    struct Listener : Live {
        int* count;
        void Hear() { ++*count; }
    } listener;
    listener.count = &refusals;
    scope->Get<UserTriedWeaponOnCooldown>().Add(Bind<&Listener::Hear>(&listener));

    auto lock = Hero(1).Abilities->UseLock.Lock();
    Down(0, {900, 300});
    Up(0, {900, 300});
    EXPECT_EQ(Sent(), "");
    EXPECT_EQ(refusals, 0) << "a tap is only tried again";
    lock.Release();
    Run(0.05);
    EXPECT_EQ(Sent(), "use Primary");

    match->Run(20);
    Sent();
    lock = Hero(1).Abilities->UseLock.Lock();
    Down(0, {900, 300});
    Move(0, {960, 300}, 0.4);
    Up(0, {960, 300});
    EXPECT_EQ(refusals, 1);
    lock.Release();
    Run(0.3);
    EXPECT_EQ(Sent(), "") << "it waits for its time";
    Run(0.3);
    EXPECT_EQ(Sent(), "use Secondary");
    Run(1);
    EXPECT_EQ(Sent(), "");
}

TEST_F(ControlsTest, AnUltimateStartsAlsoRightAfterAShot) {
    AddButton("fire", 0.6f, 1).tap = Primary;
    AddButton("ultimate", 0.3f, 0.6f);  // only a place
    content.Gear().ultimate.emplace_back(EntityUltimateConfig());
    Start();
    for (const auto& client : match->clients) {
        client->HeroOf(1).UltimateCharge->SetCharge(FixedNumber::FromInt(20));
    }
    Down(0, {900, 300});
    Up(0, {900, 300});
    Down(1, {500, 300});
    EXPECT_EQ(Sent(), "use Primary");
    match->Run(3);
    Run(0.05);
    EXPECT_EQ(Sent(), "use StartUltimate");
}

// As keys do that were held while he was away.
TEST_F(ControlsTest, AThumbThatWaitsForTheHeroWalksAndFiresNothing) {
    AddButton("weapon", 0.5f, 1).hold = Primary;
    ButtonControlPositionTemplate& walk = content.config.btnControlPositions.emplace_back().Make();
    walk.id = "movement";
    walk.prototype_id = "hud/controls/walk";
    walk.anchorMaxX = 0.5f;
    walk.anchorMaxY = walk.visible = true;
    walk.visibleAnchorMinX = walk.visibleAnchorMaxX = 0;
    walk.visibleAnchorMinY = walk.visibleAnchorMaxY = 0;
    walk.visibleX = 160;
    walk.visibleY = 170;
    assets.emplace_back("hud/controls/walk");
    Start();
    panel->Object().Destroy();
    Down(0, {260, 170});
    Down(1, {900, 300});
    const auto runs = [&] {
        const auto& target = Hero(1).Positioning->ViewPredictedTargetPosition;
        return target ? *target - Hero(1).Positioning->ViewPredictedPosition : FVector();
    };
    {
        const auto cover = scope->Get<GameRootUI>().LockInteraction();
        panel = &Show<ButtonsControlUI>("hud/controls/panel");
        Run(0.3);
    }
    Run(0.1);
    EXPECT_GT(runs().X(), 1);
    Run(0.5);
    EXPECT_EQ(Sent(), "");
    Up(0, {260, 170});
    EXPECT_EQ(runs(), FVector());

    Up(1, {900, 300});
    panel->Object().Destroy();
    panel = &Show<ButtonsControlUI>("hud/controls/panel");
    Run(0.1);
    Down(1, {700, 300});
    Move(1, {500, 300}, 0.3);
    EXPECT_EQ(runs(), FVector()) << "this one aims, also beyond the middle of the screen";
}

TEST_F(ControlsTest, AHeroMayRunOnWhenTheThumbIsGone) {
    Start();
    const auto runs = [&] {
        const auto& target = Hero(1).Positioning->ViewPredictedTargetPosition;
        return target && *target != Hero(1).Positioning->ViewPredictedPosition;
    };
    const auto drag = [&] {
        Down(0, {200, 300});
        Move(0, {250, 300}, 0.5);
        Up(0, {250, 300});
    };
    drag();
    EXPECT_FALSE(runs());
    scope->Get<GameFeatures>().Instance.Controls_ReleaseAutoRun = true;
    drag();
    EXPECT_TRUE(runs());
    Down(0, {200, 300});
    EXPECT_FALSE(runs()) << "the next touch stops him";
    Up(0, {200, 300});

    scope->Get<GameFeatures>().Instance.Controls_ReleaseAutoRun = false;
    scope->Get<GameFeatures>().Instance.Controls_SwipeToAutoRun = true;
    Down(0, {200, 300});
    Move(0, {300, 300});
    Up(0, {300, 300});
    EXPECT_TRUE(runs());
}

}  // namespace
}  // namespace grindle
