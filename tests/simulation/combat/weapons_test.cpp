#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "config/gameplay/abilities.h"
#include "config/gameplay/effects.h"
#include "config/gameplay/gear.h"
#include "simulation/combat/ability_state.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/entity_ultimate_charge.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_position.h"
#include "simulation/support/test_match.h"

namespace grindle {
namespace {

constexpr auto kPrimary = WeaponTypeAssignment::Primary;
constexpr auto kSecondary = WeaponTypeAssignment::Secondary;

FixedNumber Seconds(int hundredths) {
    return FixedNumber::FromTwoDecimal(hundredths);
}

AbilityState& StateOf(Entity& hero, const std::string& ability) {
    return hero.Abilities->GetState(*hero.World->Setup.Config.GetAbilityById(ability));
}

TEST(Weapons, StartALittleEarlyButNotMoreOften) {
    TestMatch match;
    match.Start();
    match.RunWith([](TestClient& client) {
        Entity& hero = client.HeroOf(1);
        AbilityState& shot = StateOf(hero, "shot");
        shot.CooldownLeft = Seconds(30);
        EXPECT_FALSE(hero.Abilities->UseWeapon(kPrimary, FVector(), 0));
        shot.CooldownLeft = Seconds(20);
        EXPECT_TRUE(hero.Abilities->UseWeapon(kPrimary, FVector(), 0));
        EXPECT_EQ(shot.CooldownLeft, Seconds(20) + FixedNumber::FromThreeDecimal(400));
        EXPECT_FALSE(hero.Abilities->UseWeapon(WeaponTypeAssignment::None, FVector(), 0));
        EXPECT_FALSE(hero.Abilities->UseWeapon(WeaponTypeAssignment::Quaternary, FVector(), 0));
    });
}

// The message's way is taken off one timer after the other, until it is used up.
TEST(Weapons, TakeTheWayOfTheMessageOffTheirTimers) {
    TestContent content;
    AbilityTemplate& blast = content.Ability("blast");
    blast.preCast = Value(0.1);
    blast.postCast = Value(0.1);
    blast.cooldown = Value(1);
    TestMatch match(content);
    match.Start();
    match.Run(10);
    match.RunWith([](TestClient& client) {
        Entity& hero = client.HeroOf(1);
        EXPECT_TRUE(hero.Abilities->UseWeapon(kSecondary, FVector(), client.world.Frame() - 9));
        const AbilityState& state = StateOf(hero, "blast");
        const FixedNumber lag = Seconds(30);  // at most
        EXPECT_EQ(state.PreCastLeft, 0);
        EXPECT_EQ(state.PostCastLeft, 0);
        EXPECT_EQ(state.CooldownLeft, FixedNumber::One - (lag - Seconds(10) - Seconds(10)));
    });
}

TEST(Weapons, HitNoFurtherThanTheyReach) {
    TestContent content;
    AbilityTemplate& blast = content.Ability("blast");
    blast.aimingType = AimingType::Area;
    blast.width = Value(2);
    blast.distance = Value(5);
    TestMatch match(content);
    match.Start();
    const FixedNumber health = match[0].HeroOf(2).Health();
    const auto shoot = [&](int distance) {
        match.RunWith([&](TestClient& client) {
            Entity& shooter = client.HeroOf(1);
            const FVector place = shooter.Position() + FVector::FromWhole(distance, 0);
            client.HeroOf(2).SetPosition(place);
            client.HeroOf(2).SetTargetPosition(place);
            EXPECT_TRUE(shooter.Abilities->UseWeapon(kSecondary, place, 0));
        });
        match.Run(20);
    };
    shoot(10);
    EXPECT_EQ(match[0].HeroOf(2).Health(), health);
    shoot(6);
    EXPECT_LT(match[0].HeroOf(2).Health(), health);
}

// A plug-in may take out another that came before it, as when an effect ends one.
TEST(Weapons, AskEachPlugInOnce) {
    struct PlugIn : IAbilityWeaponPlugin {
        bool UseWeapon(WeaponTypeAssignment, FVector, int) override {
            ++asked;
            if (ending) list->Remove(*ending);
            return false;
        }
        PluginList<IAbilityWeaponPlugin>* list = nullptr;
        PlugIn* ending = nullptr;
        int asked = 0;
    };
    PluginList<IAbilityWeaponPlugin> list;
    PlugIn plugIns[4];
    for (PlugIn& plugIn : plugIns) {
        plugIn.list = &list;
        list.Add(plugIn, nullptr);
    }
    plugIns[1].ending = &plugIns[0];
    plugIns[2].ending = &plugIns[3];
    const auto ask = [](IAbilityWeaponPlugin& each) {
        return each.UseWeapon(kPrimary, FVector(), 0);
    };
    EXPECT_FALSE(list.Ask(ask));
    const int asked[] = {plugIns[0].asked, plugIns[1].asked, plugIns[2].asked, plugIns[3].asked};
    EXPECT_THAT(asked, testing::ElementsAre(1, 1, 1, 0));
}

TEST(Weapons, RechargeOneUseAfterTheOther) {
    TestContent content;
    content.Ability("shot").cooldownCharges = Value(3);
    TestMatch match(content);
    match.Start();
    const auto use = [&](int expected) {
        match.RunWith([&](TestClient& client) {
            int uses = 0;
            while (client.HeroOf(1).Abilities->UseWeapon(kPrimary, FVector(), 0)) ++uses;
            EXPECT_EQ(uses, expected);
        });
    };
    match.Run(30);
    use(3);
    match.Run(7);  // nearly 0.4 seconds
    use(1);
    match.Run(40);
    use(3);
}

// The hero must not stay frozen by a cast that never came.
TEST(Weapons, LetGoWhenTheyJamBeforeTheyFire) {
    TestContent content;
    AbilityTemplate& shot = content.Ability("shot");
    shot.preCast = Value(0.2);
    shot.heatUpTime = Value(0.2);
    shot.heatUpJam = Value(1);
    shot.preCastLockingSetting.Make().LockMovement = true;
    shot.preCastLockingSetting->LockAbilities = true;
    TestMatch match(content);
    match.Start();
    match.RunWith([](TestClient& client) {
        Entity& hero = client.HeroOf(1);
        EXPECT_TRUE(hero.Abilities->UseWeapon(kPrimary, FVector(), 0));
        EXPECT_FALSE(hero.Positioning->CanMove());
    });
    match.Run(5);
    Entity& hero = match[0].HeroOf(1);
    EXPECT_TRUE(StateOf(hero, "shot").IsNowJammed());
    EXPECT_TRUE(hero.Positioning->CanMove());
    EXPECT_TRUE(hero.Abilities->UseLock.IsReleased());
}

// An ultimate whose first two uses are shields instead of shots.
TestContent ContentWithUltimate() {
    TestContent content;
    content.AddAbility("nova").targetTypes = {TargetingType::Self};
    content.Ability("nova").output.Make().shield.Make().amount = Value(10);
    GearTemplate& gear = content.Gear();
    gear.ultimateAbility_id = "nova";
    EntityUltimateConfig ultimate;
    ultimate.replaceAbilityCount = Value(2);
    ultimate.replaceWeaponFrom = kPrimary;
    ultimate.replaceWeaponTo = WeaponTypeAssignment::Ultimate;
    gear.ultimate.emplace_back(std::move(ultimate));
    return content;
}

TEST(Weapons, GiveWayToAnUltimateForItsUses) {
    TestMatch match(ContentWithUltimate());
    match.Start();
    match.RunWith([](TestClient& client) {
        Entity& hero = client.HeroOf(1);
        EntityUltimateCharge& charge = *hero.UltimateCharge;
        const auto use = [&](WeaponTypeAssignment weapon) {
            return hero.Abilities->UseWeapon(weapon, FVector(), 0);
        };
        EXPECT_TRUE(use(WeaponTypeAssignment::StartUltimate)) << "taken, though it does nothing";
        EXPECT_FALSE(charge.Active());
        charge.DebugGiveStage();
        use(WeaponTypeAssignment::StartUltimate);
        EXPECT_TRUE(charge.Active());
        use(kPrimary);
        use(kPrimary);
        EXPECT_EQ(hero.TotalShield(), 20);
        EXPECT_FALSE(charge.Active());
        EXPECT_EQ(charge.Charge(), 0);
        use(kPrimary);
        EXPECT_EQ(hero.TotalShield(), 20) << "the gun again";
    });
}

// Several uses of an ultimate arrive at once over a shaky line.
TEST(Ultimates, LoseNothingToAUseThatComesTooEarly) {
    TestContent content = ContentWithUltimate();
    content.Ability("nova").cooldown = Value(1);
    TestMatch match(content);
    match.Start();
    const auto use = [&](std::initializer_list<WeaponTypeAssignment> weapons) {
        match.RunWith([&](TestClient& client) {
            for (auto weapon : weapons) client.HeroOf(1).Abilities->UseWeapon(weapon, FVector(), 0);
        });
    };
    match.RunWith([](TestClient& client) { client.HeroOf(1).UltimateCharge->DebugGiveStage(); });
    use({WeaponTypeAssignment::StartUltimate, kPrimary, kPrimary, kPrimary});
    EXPECT_EQ(match[0].HeroOf(1).TotalShield(), 10);
    match.Run(15);
    use({kPrimary});
    EXPECT_EQ(match[0].HeroOf(1).TotalShield(), 20);
    EXPECT_FALSE(match[0].HeroOf(1).UltimateCharge->Active());
}

TEST(Weapons, AreLetGoDuringAnUltimateToo) {
    TestMatch match(ContentWithUltimate());
    match.Start();
    match.RunWith([](TestClient& client) {
        Entity& hero = client.HeroOf(1);
        hero.UltimateCharge->DebugGiveStage();
        hero.Abilities->StartUsingWeapon(kPrimary);
        hero.Abilities->UseWeapon(WeaponTypeAssignment::StartUltimate, FVector(), 0);
        EXPECT_TRUE(StateOf(hero, "shot").HoldingDown);
        hero.Abilities->StopUsingWeapon(kPrimary);
        EXPECT_FALSE(StateOf(hero, "shot").HoldingDown);
    });
}

TEST(Ultimates, KeepWhatWasLeftOfThemWhenTheHeroDies) {
    for (const auto& [uses, kept] : {std::pair(0, 20), {1, 10}}) {
        TestContent content = ContentWithUltimate();
        content.Settings().ultimateCharge->chargePerSecond = {};
        TestMatch match(content);
        match.Start();
        match.RunWith([&](TestClient& client) {
            Entity& hero = client.HeroOf(1);
            hero.UltimateCharge->DebugGiveStage();
            hero.Abilities->UseWeapon(WeaponTypeAssignment::StartUltimate, FVector(), 0);
            for (int i = 0; i < uses; ++i) hero.Abilities->UseWeapon(kPrimary, FVector(), 0);
            EXPECT_TRUE(hero.UltimateCharge->Active());
        });
        match.Kill(1);
        match.Run(45);
        EXPECT_EQ(match[0].HeroOf(1).UltimateCharge->Charge(), kept);
    }
}

}  // namespace
}  // namespace grindle
