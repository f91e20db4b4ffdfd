/*
 * Lets single effects work in a small match and checks what they do to heroes: where these end up,
 * how their weapons answer, what shield, health or count is left. A test changes content first,
 * then calls Start, which builds the match from it, and only then uses Place and Give; both act in
 * all clients' worlds and let a frame pass. Checks read the first client's world. One second is 15
 * frames, and lives, delays and waits are matched to each other by it, so changing one number can
 * mean changing others in the same test.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "config/gameplay/abilities.h"
#include "config/gameplay/effects.h"
#include "config/gameplay/effects_movement.h"
#include "config/gameplay/effects_weapons.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/gameplay/layout.h"
#include "simulation/combat/ability_state.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/world_ability_outputs.h"
#include "simulation/effects/charge_up_weapon_effect.h"
#include "simulation/effects/combo_counter_effect.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/effects/parkour_movement_effect.h"
#include "simulation/effects/simple_effects.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_position.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/pathfinding/world_path_finder.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "simulation/support/test_match.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

constexpr auto kPrimary = WeaponTypeAssignment::Primary;

// Two heroes face to face on the line y = 0 of the test arena, whose pit lies above it.
class WhatEffectsDo : public testing::Test {
  protected:
    // Can be called again within a test for a fresh match; the effects and positions of the one
    // before are then gone.
    void Start() {
        match = std::make_unique<TestMatch>(content);
        match->Start();
    }
    void Place(int player, double x, double y = 0) {
        match->RunWith([&](TestClient& client) {
            Entity& hero = client.HeroOf(player);
            const FVector place(FixedNumber::FromThreeDecimal(static_cast<int>(x * 1000)),
                                FixedNumber::FromThreeDecimal(static_cast<int>(y * 1000)));
            hero.SetPosition(place);
            // Without a new target he would walk off towards the old one.
            hero.SetTargetPosition(place);
        });
    }
    // Gives an effect to player 1, from player 2 or from himself.
    void Give(const std::string& effect, int giver = 2) {
        match->RunWith([&](TestClient& client) {
            Entity& from = client.HeroOf(giver);
            // The giver's modifiers go along with the effect, which ShieldsAreAsStrongAsTheirGiver
            // rests on.
            client.HeroOf(1).Effects->Add(*client.world.Setup.Config.GetEffectById(effect), &from,
                                          from.Modifiers, nullptr);
        });
    }
    Entity& Hero(int player = 1) { return (*match)[0].HeroOf(player); }
    double X(int player = 1) { return Hero(player).Position().X().FloatValue(); }
    double Y(int player = 1) { return Hero(player).Position().Y().FloatValue(); }

    // Declared before match, so that the match is destroyed first and its content outlives it.
    TestContent content;
    std::unique_ptr<TestMatch> match;
};

// Player 1 starts at -2 and player 2, the giver, at 2. A distance above 0 leads away from the
// giver: -2 - 3 = -5. One below 0 leads towards him and ends at 1, where the two touch, though 9
// would reach further.
TEST_F(WhatEffectsDo, PushesAndPulls) {
    struct {
        const char* what;
        void (*change)(PushPullEffectTemplate&);
        double first, second;  // where both are after it
    } const rows[] = {
        {"away from the giver", [](PushPullEffectTemplate& push) { push.distance = Value(3); }, -5,
         2},
        {"towards the giver, until they touch",
         [](PushPullEffectTemplate& push) { push.distance = Value(-9); }, 1, 2},
        {"the giver himself, to whom he hits",
         [](PushPullEffectTemplate& push) {
             push.distance = Value(-2);
             push.pushPullCaster = true;
         },
         -2, 0},
        {"the whole way in its time, from near by too",
         [](PushPullEffectTemplate& push) {
             push.distance = Value(-1);
             // Without a speed, the time of the effect sets the pace. The heroes are 4 apart, less
             // than the 6 at which scaling starts, and player 1 still has to come all the way to
             // 1.
             push.speed = {};
             push.min = Value(1);
             push.scaleDistanceStartsAt = Value(6);
             push.scaleDistanceEndsAt = Value(12);
         },
         1, 2},
    };
    for (const auto& row : rows) {
        EffectTemplate& effect = content.AddEffect(row.what);
        effect.lifeTime = Value(1);
        effect.pushPull.Make().speed = Value(10);
        // Has to follow the common speed, since the last row takes that away again.
        row.change(*effect.pushPull);
    }
    Start();
    for (const auto& row : rows) {
        Place(1, -2);
        Place(2, 2);
        Give(row.what);
        // Five frames more than the effect's life of 15, so that no push reaches into the next
        // row.
        match->Run(20);
        EXPECT_NEAR(X(1), row.first, 0.15) << row.what;
        EXPECT_NEAR(X(2), row.second, 0.15) << row.what;
    }
}

TEST_F(WhatEffectsDo, ChangeWithAWeaponThatIsUsedNotWithOneThatIsNotReady) {
    ToggleWeaponPassiveTemplate& stance = content.AddEffect("stance").togglePassive.Make();
    stance.onWeaponUse = kPrimary;
    stance.initialEffect_id = "calm";
    stance.otherEffect_id = "angry";
    for (const char* id : {"calm", "angry"}) content.AddEffect(id);
    Start();
    Give("stance");
    match->RunWith([](TestClient& client) {
        // Both uses fall in one frame. The first changes calm into angry; the second finds the
        // weapon not ready, and if it counted all the same, calm would be back.
        for (int i = 0; i < 2; ++i) client.HeroOf(1).Abilities->UseWeapon(kPrimary, FVector(), 0);
    });
    EXPECT_TRUE(Hero().Effects->FindEffect(*match->config->GetEffectById("angry")));
}

// A push that still waits for its delay is in nobody's way.
TEST_F(WhatEffectsDo, PushesThatWaitMeetNoOthers) {
    EffectTemplate& late = content.AddEffect("late");
    late.delay = Value(1);
    late.lifeTime = Value(1);
    late.pushPull.Make().speed = Value(10);
    late.pushPull->distance = Value(2);
    EffectTemplate& now = content.AddEffect("now");
    now.lifeTime = Value(1);
    now.pushPull = late.pushPull;
    Start();
    Place(1, 0);
    Place(2, 2);
    Give("late");
    Give("now");
    // Two frames of giving and these 13 make 15, just before the delay of late is over. By then
    // the other push has covered its 2, from 0 to -2; late adds its own 2 afterwards and ends at
    // -4.
    match->Run(13);
    EXPECT_NEAR(X(), -2, 0.15);
    match->Run(20);
    EXPECT_NEAR(X(), -4, 0.15);
}

TEST_F(WhatEffectsDo, ParkourSavesFromPitsUntilTheLastOneEnds) {
    // Walking heroes are then not stopped at the edge, so one whom no effect saves falls in.
    content.Settings().walkControlFallCheck = false;
    for (const auto& [id, seconds] : {std::pair("short", 1.0), {"long", 3.0}}) {
        EffectTemplate& effect = content.AddEffect(id);
        effect.lifeTime = Value(seconds);
        effect.parkourMovement.Make().maxDistance = Value(8);
        effect.parkourMovement->speed = Value(20);
    }
    // Waits for the given frames, then sends him across the pit; a fall shows as a player without
    // an active hero. After 20 frames short is over, with its 15, but long lasts for 45. After 50
    // both have ended before he sets out.
    const auto fallsAfter = [&](int frames) {
        Start();
        Give("short", 1);
        Give("long", 1);
        Place(1, 0, 4.5);
        match->Run(frames);
        match->RunWith([](TestClient& client) {
            client.HeroOf(1).SetTargetPosition(FVector::FromWhole(0, 9));
        });
        match->Run(12);
        return !(*match)[0].world.Players->FindActive(1)->HasActiveEntity();
    };
    EXPECT_FALSE(fallsAfter(1));
    EXPECT_GT(Y(), 8) << "over the pit";
    EXPECT_FALSE(fallsAfter(20)) << "the other one still lasts";
    EXPECT_TRUE(fallsAfter(50));
}

TEST_F(WhatEffectsDo, LeapsNeverHangWhereTheyCannotPass) {
    content.Settings().walkControlFallCheck = true;
    EffectTemplate& effect = content.AddEffect("leap");
    effect.lifeTime = Value(30);
    effect.parkourMovement.Make().maxDistance = Value(8);
    effect.parkourMovement->speed = Value(20);
    // A fence behind the pit that only the other team may cross.
    PhysicsLineTemplate fence;
    fence.uid = 77;
    // The last point repeats the first and closes the square, from -1 to 1 across and from 8 to 12
    // up. The target (0, 9) lies inside it, so a leap there has no place to land.
    for (const auto& [x, y] : {std::pair(-1, 8), {1, 8}, {1, 12}, {-1, 12}, {-1, 8}}) {
        PhysicsLineEdge edge;
        edge.x2dp = x * 100;
        edge.y2dp = y * 100;
        fence.edges.emplace_back(std::move(edge));
    }
    content.Layout().layers.back()->lines.emplace_back(std::move(fence));
    content.Layout().teamAreas = {1, 77};
    Start();
    Give("leap", 1);
    Place(1, 0, 3);
    const auto walkTo = [&](int x, int y) {
        match->RunWith([&](TestClient& client) {
            client.HeroOf(1).SetTargetPosition(FVector::FromWhole(x, y));
        });
    };
    walkTo(0, 9);
    match->Run(60);
    EXPECT_NEAR(Y(), 5.2, 0.2) << "nowhere to land";
    // He is held at the edge but must still be walking; a speed of 0 is what a hero in flight has,
    // as the next part shows.
    EXPECT_GT(Hero().Positioning->Speed(), 0);

    // Left of the fence, which ends at x = -1, there is room to land, so this leap does begin.
    Place(1, -1.8, 5);
    walkTo(-2, 9);
    match->Run(2);
    // The throw below proves nothing unless he is in flight, so the test stops here if he is not.
    ASSERT_EQ(Hero().Positioning->Speed(), 0) << "flies";
    Place(1, 0, 10);  // something else throws him over the fence
    match->Run(30);
    EXPECT_GT(Hero().Positioning->Speed(), 0) << "at " << X() << ", " << Y();
}

TEST_F(WhatEffectsDo, LeapsLandWhereThereIsRoom) {
    content.AddEffect("leap").parkourMovement.Make().maxDistance = Value(8);
    Start();
    Give("leap", 1);
    const auto* leap = Hero().Effects->FindEffect<ParkourMovementEffect>();
    const WorldPathFinder& tiles = *(*match)[0].world.Pathfinder;
    int found = 0;
    // 15 places by 24 directions make 360 tries from the line y = 5, close to the edge of the pit.
    // Many have no landing and are skipped, so the count at the end makes sure that enough were
    // really looked at.
    for (int x = -14; x <= 14; x += 2) {
        for (int degrees = 0; degrees < 360; degrees += 15) {
            const auto landing = leap->FindJumpEndPoint(
                FVector::FromWhole(x, 5), FVector::FromDegrees(FixedNumber::FromInt(degrees)));
            if (!landing) continue;
            ++found;
            EXPECT_TRUE(tiles.IsPositionFree(*landing)) << landing->ToString();
        }
    }
    EXPECT_GT(found, 100);
}

TEST_F(WhatEffectsDo, SteeredRunsEndAtPitsAndWalls) {
    content.Settings().walkControlFallCheck = true;
    EffectTemplate& effect = content.AddEffect("run");
    effect.lifeTime = Value(4);
    auto& run = TestContent::AddComponent<SteeringMovementEffectTemplate>(effect);
    run.movementSpeedStart = run.movementSpeedMax = Value(6);
    run.stopOnGlancingThreshold = true;
    run.glanceAngleTraveledRatio3dp = 500;
    // Pit and wall give different shields, so the amount tells which of them ended the run.
    run.pitHitOutput.Make().shield.Make().amount = Value(1);
    run.wallHitOutput.Make().shield.Make().amount = Value(2);
    Start();
    const auto runInto = [&](FVector facing) {
        Place(1, 0, 3);
        match->RunWith([&](TestClient& client) { client.HeroOf(1).SetFacing(facing); });
        // The shield of an earlier run may still be there, so only the gain is returned.
        const FixedNumber before = Hero().TotalShield();
        Give("run", 1);
        // 50 frames are fewer than the 60 of the effect's life, so the shield comes from a hit and
        // not from the end of its time. At 6 a second he covers 20 at most, so the wall has to be
        // nearer than that.
        match->Run(50);
        return (Hero().TotalShield() - before).IntValue();
    };
    EXPECT_EQ(runInto(FVector::FromWhole(0, 1)), 1);
    EXPECT_NEAR(Y(), 5.2, 0.2) << "at its edge";
    EXPECT_EQ(runInto(FVector::FromWhole(0, -1)), 2);
}

TEST_F(WhatEffectsDo, WeaponsChargeUntilTheLastEffectEnds) {
    for (const auto& [id, seconds] : {std::pair("short", 1.0), {"long", 2.0}}) {
        EffectTemplate& effect = content.AddEffect(id);
        effect.lifeTime = Value(seconds);
        effect.chargeUpWeapon.Make().chargeUpWeapon = kPrimary;
        effect.chargeUpWeapon->chargeUpTime = Value(0.5);
    }
    Start();
    // Looked up anew each time, because the ability in the slot may change while effects come and
    // go. The return type is written out, as the lambda would otherwise return a copy.
    const auto state = [&]() -> AbilityState& {
        return Hero().Abilities->GetState(*Hero().Abilities->GetCurrentWeaponAbility(kPrimary));
    };
    Give("short", 1);
    Give("long", 1);
    EXPECT_EQ(state().DisplayProgress(), 0) << "ready";
    match->RunWith([](TestClient& client) {
        client.HeroOf(1).SetFacing(FVector::FromWhole(1, 0));
        client.HeroOf(1).Abilities->StartUsingWeapon(kPrimary);
    });
    // Progress counts down while he charges, so 0 means full later on as well as ready before.
    // Half a second to charge is 7.5 frames, and the 10 below are enough for it.
    EXPECT_GT(state().DisplayProgress(), FixedNumber::Half);
    match->Run(10);
    EXPECT_EQ(state().DisplayProgress(), 0) << "full";
    // About 23 frames have passed after this, so short is over, with its 15, and long, with its
    // 30, must keep the charge. The 20 that follow end long too.
    match->Run(10);
    EXPECT_TRUE(state().IsCharging());
    match->Run(20);
    EXPECT_FALSE(state().IsCharging());
    EXPECT_FALSE(state().HasHeatUp()) << "a weapon like before";
}

TEST_F(WhatEffectsDo, ChargingNeedsAWeapon) {
    EffectTemplate& effect = content.AddEffect("bow");
    // The test hero has no weapon in this slot, so the effect has nothing to charge; it must say
    // so in the log and not stay on him.
    effect.chargeUpWeapon.Make().chargeUpWeapon = WeaponTypeAssignment::Tertiary;
    Start();
    CapturedLog log;
    Give("bow");
    match->Run(5);
    EXPECT_NE(log.Take().find("No charge up ability"), std::string::npos);
    EXPECT_FALSE(Hero().Effects->FindEffect<ChargeUpWeaponEffect>());
}

// A weapon's combos wait for each other, whichever of them has a blow ready: the last one has to be
// over, also for a player who says that he has pressed long ago.
TEST_F(WhatEffectsDo, CombosOfOneWeaponWaitForEachOther) {
    for (const char* id : {"swing", "smash"}) {
        AbilityTemplate& ability = content.AddAbility(id);
        ability.targetTypes = {TargetingType::Self};
        ability.cooldown = Value(1);
        ability.output.Make().comboCounter.Make().effect_id = "swing";
        const bool isFirst = ability.id == "swing";
        // Swing raises the count from 0 to 1 and smash lowers it again. By the conditions below
        // swing is open up to 0 and smash from 1 on, so the two take turns.
        ability.output->comboCounter->giveAmount = isFirst ? 1 : -1;
        auto& combo = content.AddEffect(id).abilitySwitchCombo.Make();
        combo.switchFromWeapon = kPrimary;
        combo.abilityList_id = {id};
        combo.startWithSwappedAbility = true;
        ComboCounterCondition& condition = combo.comboCounterCondition.Make();
        condition.effect_id = "swing";
        condition.minimumAmount = isFirst ? -1 : 1;
        // A maximum of -1 sets no upper limit; taken as a number, it would leave no count that
        // also meets the minimum of 1.
        condition.maximumAmount = isFirst ? 0 : -1;
    }
    // Index 1 is swing, the first one added above, after the one that the content brings along. It
    // has to carry the counter, because the outputs and conditions name it.
    TestContent::AddComponent<ComboCounterEffectTemplate>(*content.config.effects[1]).maximumCap =
        9;
    Start();
    Give("swing", 1);
    Give("smash", 1);
    int blows = 0;
    for (int frame = 0; frame < 150; ++frame) {
        match->RunWith([&](TestClient& client) {
            EntityAbilities& abilities = *client.HeroOf(1).Abilities;
            if (!abilities.CanUseWeapon(kPrimary)) return;
            abilities.UseWeapon(kPrimary, FVector(), client.world.Frame() - 5);
            // The lambda runs in each client's world, so only one of them may count.
            blows += client.playerId == 1;
        });
    }
    // 150 frames are 10 seconds. A blow at the start and one a second after it make 10 by frame
    // 135, and the eleventh slips in just before the end. If each combo had a wait of its own,
    // there would be more.
    EXPECT_EQ(blows, 11) << "one a second, the last one a little early";
}

TEST_F(WhatEffectsDo, ShieldsAreAsStrongAsTheirGiver) {
    EffectTemplate& guard = content.AddEffect("guard");
    guard.conflictStrategy = EffectConflictStrategy::Add;
    guard.shield.Make().amount = Value(10);
    guard.shield->amount->tag_id = TestContent::kDamageTag;
    Start();
    match->RunWith([](TestClient& client) {
        ValueModifier twice;
        twice.SetRoot(client.world.Setup.Config.Root());
        twice.tag_id = TestContent::kDamageTag;
        // 2000 thousandths double a value with this tag. Only player 2 has the modifier, so his
        // guard gives 20 and the sum becomes 10 + 20 = 30.
        twice.multiply3dp = 2000;
        client.HeroOf(2).Modifiers->AddOwned(std::move(twice));
    });
    Give("guard", 1);
    EXPECT_EQ(Hero().TotalShield(), 10);
    Give("guard", 2);
    EXPECT_EQ(Hero().TotalShield(), 30);
}

TEST_F(WhatEffectsDo, DisplaysShowTheLifeThatIsLeft) {
    EffectTemplate& boots = content.AddEffect("boots");
    boots.lifeTime = Value(3);
    boots.conflictStrategy = EffectConflictStrategy::TakeMaxLifetime;
    TestContent::AddComponent<BuffDisplayEffectTemplate>(boots).text = "Boots";
    Start();
    Give("boots", 1);
    match->Run(30);
    // Puts the life back to its full 45 frames; without it the boots would be over at the check.
    // 15 frames later 30 are left, which is 2 seconds.
    Give("boots", 1);
    match->Run(15);
    const auto* display = Hero().Effects->FindEffect<BuffDisplayEffect>();
    ASSERT_NE(display, nullptr);
    EXPECT_NEAR(display->GetRemainingTime().FloatValue(), 2, 0.15);
}

TEST_F(WhatEffectsDo, CombosCountHitsAndFallBack) {
    auto& counter =
        TestContent::AddComponent<ComboCounterEffectTemplate>(content.AddEffect("combo"));
    counter.maximumCap = 3;
    counter.timeOutResetSecs3dp = 1000;
    EffectTemplate& late = content.AddEffect("late");
    late.delay = Value(9);
    TestContent::AddComponent<ComboCounterEffectTemplate>(late).maximumCap = 9;
    ComboCounterOutput& gain = content.Ability("blast").output->comboCounter.Make();
    gain.giveAmount = 2;
    gain.effect_id = "combo";
    Start();
    Place(1, 0);
    Place(2, 1.5);
    // Comes first, yet still waits for its delay at each check. A search that took it for the
    // running counter would read 0 instead of the hits.
    Give("late", 1);
    Give("combo", 1);
    const auto count = [&] {
        return ComboCounterUtils::FindFirstEffectComponent(&Hero())->GetCounter();
    };
    const auto hit = [&] {
        match->RunWith([](TestClient& client) {
            Entity& hero = client.HeroOf(1);
            hero.Abilities->Cast(*client.world.Setup.Config.GetAbilityById("blast"),
                                 client.HeroOf(2).Position(), &hero, hero.Modifiers);
        });
    };
    hit();
    EXPECT_EQ(count(), 2);
    // 2 + 2 would be 4, but the cap holds the count at 3.
    hit();
    EXPECT_EQ(count(), 3) << "at most";
    match->Run(18);
    EXPECT_EQ(count(), 0) << "after a second without a hit";
}

// A field that a shot leaves behind belongs to whoever shot, however long it lies there.
TEST_F(WhatEffectsDo, FieldsBelongToTheirHeroToTheEnd) {
    constexpr uint32_t kField = 7;
    auto& bolt = static_cast<ProjectileEntityTemplate&>(content.Entity(TestContent::kBolt));
    // The bolt ends after a way of 2 and plants the field there, so the field comes from the shot
    // and not straight from the hero.
    bolt.travelRange = Value(2);
    bolt.abilityAtEnd_id = "plant";
    AbilityTemplate& plant = content.AddAbility("plant");
    plant.targetTypes = {TargetingType::Self};
    plant.output.Make().spawnEntity_id = kField;
    content.AddEntity<BasicEntityTemplate>(kField);
    Start();
    match->RunWith([](TestClient& client) {
        client.HeroOf(1).Abilities->UseWeapon(kPrimary, FVector::FromWhole(0, -9), 0);
    });
    // 20 seconds, so that the bolt is long gone when the field's parents are followed up to the
    // hero.
    match->Run(300);
    for (const Ref<Entity>& entity : (*match)[0].world.Entities->Entities()) {
        if (entity->Template.id != kField) continue;
        EXPECT_EQ(&entity->GetRootParent(), &Hero());
        return;
    }
    // Reached only when no field was found; without it the test would pass with nothing checked.
    ADD_FAILURE() << "no field";
}

TEST_F(WhatEffectsDo, HeroesAttackWhoComesNear) {
    // No input is given in this test, so harm can come only from this weapon striking by itself:
    // at 6 the other hero keeps his 100, at 2 he loses some.
    content.Entity(TestContent::kHero).autoAttack = WeaponTypeAssignment::Secondary;
    Start();
    Place(1, 0);
    Place(2, 6);
    match->Run(20);
    EXPECT_EQ(Hero(2).Health(), 100);
    Place(2, 2);
    match->Run(20);
    EXPECT_LT(Hero(2).Health(), 100);
}

TEST_F(WhatEffectsDo, AMirrorSendsShotsBack) {
    auto& mirror = content.AddEffect("mirror").reflectProjectile.Make();
    mirror.range = Value(1.5);
    mirror.reflectAbility_id = "shot";
    Start();
    Place(1, 0);
    Place(2, 6);
    for (const bool hasMirror : {false, true}) {
        if (hasMirror) Give("mirror", 1);
        // Wounds of the first round remain in the second, so each round compares with the health
        // at its own start.
        const FixedNumber before[] = {Hero(1).Health(), Hero(2).Health()};
        match->RunWith([](TestClient& client) {
            client.HeroOf(2).Abilities->UseWeapon(kPrimary, FVector(), 0);
        });
        match->Run(20);
        EXPECT_EQ(Hero(1).Health() < before[0], !hasMirror);
        EXPECT_EQ(Hero(2).Health() < before[1], hasMirror);
    }
}

// An attack is also seen with a weapon that charges, one that strikes by itself, and one whose
// trigger is held.
TEST_F(WhatEffectsDo, WhoAttacksIsSeen) {
    EffectTemplate& cloak = content.AddEffect("cloak");
    cloak.visual.Make().visible = false;
    cloak.removeAfterAttacks = 1;
    cloak.removeAfterAttacksWeapon = {kPrimary, WeaponTypeAssignment::Secondary};
    auto& charged = content.AddEffect("charged").weaponSwitchByCharge.Make();
    charged.weaponFrom = kPrimary;
    charged.chargeSteps.emplace_back().Make().weaponTo = kPrimary;
    auto& turret = content.AddEffect("turret").targettedAutoAttack.Make();
    turret.weapon = WeaponTypeAssignment::Secondary;
    turret.trackerEffect_id = "slow";

    for (const char* weapon : {"", "held", "charged", "turret"}) {
        SCOPED_TRACE(weapon);
        Start();
        Place(1, 0);
        Place(2, 9);
        // charged and turret are ids of effects to give, while held is only another way to fire.
        // Going through std::string compares the text and not two pointers.
        const bool held = weapon == std::string("held");
        if (*weapon && !held) Give(weapon, 1);
        Give("cloak", 1);
        match->Run(10);
        // The cloak must hold until there is an attack. For the turret this also shows that it
        // does not strike at a distance of 9.
        EXPECT_TRUE(Hero().Effects->InvisibilityLock.IsLocked());
        if (weapon == std::string("turret")) {
            // Bringing the victim near is all that it takes here; the hero himself does nothing.
            Place(2, 1);
        } else {
            match->RunWith([&](TestClient& client) {
                client.HeroOf(1).SetFacing(FVector::FromWhole(1, 0));
                if (held) return client.HeroOf(1).Abilities->StartUsingWeapon(kPrimary);
                client.HeroOf(1).Abilities->UseWeapon(kPrimary, FVector::FromWhole(1, 0), 0);
            });
        }
        match->Run(3);
        EXPECT_TRUE(Hero().Effects->InvisibilityLock.IsReleased());
    }
}

TEST_F(WhatEffectsDo, AssistsAreForWhoHurtTheVictimLately) {
    content.Rules().maxPlayers = 4;
    // Player 3 hurts player 2, whom player 1 then kills after the given frames. 20 damage 5 frames
    // before earns the assist; 2 damage is too little, and 200 frames, over 13 seconds, are too
    // long.
    const auto assistsAfter = [&](int frames, int damage) {
        // Built here and not by Start, because a third player is needed.
        match = std::make_unique<TestMatch>(content, 3);
        match->Start();
        match->RunWith([&](TestClient& client) {
            AbilityOutput output;
            output.damage.Make().damageMin = Value(damage);
            client.world.AbilityOutputs->DeployDirectOutput(&output, client.HeroOf(3),
                                                            client.HeroOf(2));
        });
        match->Run(frames);
        match->Kill(2, 1);
        match->Run(2);
        const auto assists = [&](int player) {
            return (*match)[0]
                .world.Players->FindActive(player)
                ->StatsTracker.Stats.Get(PlayerStatKey::KillDamageAssist)
                .IntValue();
        };
        // ASSERT would return without a value, which a lambda that returns a number does not
        // allow.
        EXPECT_EQ(assists(1), 0) << "the kill is his";
        return assists(3);
    };
    EXPECT_EQ(assistsAfter(5, 20), 1);
    EXPECT_EQ(assistsAfter(5, 2), 0) << "too little";
    EXPECT_EQ(assistsAfter(200, 20), 0) << "too long ago";
}

}  // namespace
}  // namespace grindle
