/*
 * Checks what a hit does to health and shields, how damage falls off with distance, and which
 * further outputs a hit sets off. Most tests deploy an output directly or cast an ability inside
 * RunWith and compare the figures at once, in the same step. HitLog listens at the target for the
 * split of a hit, while health and shields are read from the entity. The last two tests use
 * abilities and effects that trigger each other and have to come to an end.
 */
#include <gtest/gtest.h>

#include "config/gameplay/abilities.h"
#include "config/gameplay/effects.h"
#include "foundation/signals/connection.h"
#include "simulation/combat/cast_data.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/world_ability_outputs.h"
#include "simulation/core/world_random.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/effects/entity_shield.h"
#include "simulation/entities/entity.h"
#include "simulation/support/test_match.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

FixedNumber Whole(int value) {
    return FixedNumber::FromInt(value);
}

// What a target hears of the hits on it.
struct HitLog : Live {
    explicit HitLog(Entity& target)
        : received(target.Abilities->PostReceiveDamage, Bind<&HitLog::OnHit>(this)) {}
    void OnHit(CastData&, CastDataTarget& hit) { hits.push_back(hit); }
    // Copies, so the figures can still be read when the deployment has returned.
    std::vector<CastDataTarget> hits;
    const Connection received;
};

// Sets the minimum alone. Without a maximum there is nothing to choose between, and such a hit
// draws no random number.
AbilityOutput DamageOf(double amount) {
    AbilityOutput output;
    output.damage.Make().damageMin = Value(amount);
    return output;
}

TEST(Damage, TakesShieldsFirstAndNoMoreThanThereIs) {
    struct {
        const char* what;
        int health;  // of 100
        // In the order of adding, so the last is the newest and is used up first: 25 damage
        // against {30, 20} takes the 20 and then 5 of the 30, which leaves 25.
        std::vector<int> shields;
        int damage;  // negative: healing
        // Received and overflow add up to the damage in each row, and the shield's share is part
        // of what was received. With 30 health, a shield of 50 and 100 damage, 80 are received, 50
        // of them by the shield, and 20 are left over.
        int received, shieldDamage, overflow, healthAfter, shieldAfter;
        bool halfMaximum = false;
    } const rows[] = {
        {"shield and health", 100, {50}, 70, 70, 50, 0, 80, 0},
        {"the newest shield first", 100, {30, 20}, 25, 25, 25, 0, 100, 25},
        {"more than all", 30, {50}, 100, 80, 50, 20, 0, 0},
        {"healing, also of the newest shield", 90, {30, 20}, -20, -10, 0, -10, 100, 60},
        {"healing the healthy", 100, {}, -20, 0, 0, -20, 100, 0},
        {"healing above a lowered maximum", 100, {30}, -20, 0, 0, -20, 50, 30, true},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.what);
        // A match for each row, so that shields and lowered maxima do not carry over into the
        // next.
        TestMatch match;
        match.Start();
        const AbilityOutput output = DamageOf(row.damage);
        match.RunWith([&](TestClient& client) {
            Entity& target = client.HeroOf(2);
            target.SetHealth(Whole(row.health));
            for (int shield : row.shields) target.Shield->Add(Whole(shield));
            // Halved after the health was set, so the hero stands at 100 with a maximum of 50. The
            // healing then receives nothing, and the health ends at 50.
            if (row.halfMaximum) (void)target.MaxHealthModifier.Multiply(FixedNumber::Half);
            HitLog log(target);
            client.world.AbilityOutputs->DeployDirectOutput(&output, client.HeroOf(1), target);
            ASSERT_EQ(log.hits.size(), 1u);
            EXPECT_EQ(log.hits[0].ReceivedDamage, Whole(row.received));
            EXPECT_EQ(log.hits[0].ShieldDamage, Whole(row.shieldDamage));
            EXPECT_EQ(log.hits[0].OverflowDamage, Whole(row.overflow));
            EXPECT_EQ(target.Health(), Whole(row.healthAfter));
            EXPECT_EQ(target.TotalShield(), Whole(row.shieldAfter));
            EXPECT_EQ(target.Abilities->LastReceivedDeadlyCastData() != nullptr, row.received > 0)
                << "only who hurts is credited";
        });
    }
}

TEST(Damage, FallsOffWithDistanceAndDrawsOnlyWhatIsOpen) {
    struct {
        // A 0 for max or far leaves that field unset. In the first row the distance 4 lies at (4 -
        // 2) / (6 - 2) = 0.5 of the way, so the damage is 80 - 0.5 * (80 - 40) = 60. Beyond the
        // range it stays at 40, and a range of 0 means no falloff.
        double min, max, far, start;
        int distance, range;
        int expected;
        int draws;
    } const rows[] = {
        {80, 0, 40, 2, 4, 6, 60, 0},  // half of the way between the start and the range
        {80, 0, 40, 2, 2, 6, 80, 0}, {80, 0, 40, 2, 9, 6, 40, 0}, {80, 0, 40, 2, 4, 0, 80, 0},
        {10, 20, 0, 0, 6, 6, 20, 1},  // without a far value, the maximum is the far value
    };
    TestMatch match;
    match.Start();
    for (const auto& row : rows) {
        AbilityOutput output = DamageOf(row.min);
        if (row.max > 0) output.damage->damageMax = Value(row.max);
        if (row.far > 0) output.damage->damageMinFalloff = Value(row.far);
        output.damage->damageFalloffStartDist = Value(row.start);
        match.RunWith([&](TestClient& client) {
            GameWorld& world = client.world;
            Entity& target = client.HeroOf(2);
            target.SetHealth(Whole(100));
            HitLog log(target);
            auto& cast = world.lifetimes.Make<CastData>(client.HeroOf(1), output, target);
            cast.Targets[0].Distance = Whole(row.distance);
            cast.Targets[0].MaxRange = Whole(row.range);
            // A second generator starts from the world's state and is moved on by the expected
            // number of draws. Equal states after the deployment show that it drew exactly that
            // often, which matters because worlds have to stay in step.
            WorldRandom expected;
            expected.SetState(world.Random->State());
            for (int i = 0; i < row.draws; ++i) expected.GetNext();
            world.AbilityOutputs->Deploy(cast);
            EXPECT_EQ(world.Random->State(), expected.State());
            ASSERT_EQ(log.hits.size(), 1u);
            EXPECT_EQ(log.hits[0].RawProducedDamage, Whole(row.expected));
        });
    }
}

TEST(Damage, RewardsTheKillOnce) {
    TestContent content;
    AbilityTemplate& reward = content.AddAbility("reward");
    reward.targetTypes = {TargetingType::Self};
    reward.output.Make().shield.Make().amount = Value(7);
    AbilityTemplate& strike = content.AddAbility("strike");
    strike.aimingType = AimingType::Area;
    strike.width = Value(2);
    strike.output.Make().damage.Make().damageMin = Value(60);
    strike.output->damage->abilitiesOnKill_id = {"reward"};
    TestMatch match(content);
    match.Start();
    // Each strike takes 60 of 100 health: the first leaves 40, the second kills and earns the
    // shield of 7. The third finds the hero dead, and a second reward would show as 14.
    for (int shieldAfter : {0, 7, 7}) {  // wounded, killed, dead already
        match.RunWith([&](TestClient& client) {
            Entity& caster = client.HeroOf(1);
            caster.Abilities->Cast(*client.world.Setup.Config.GetAbilityById("strike"),
                                   client.HeroOf(2).Position(), &caster, caster.Modifiers);
            EXPECT_EQ(caster.TotalShield(), Whole(shieldAfter));
        });
    }
}

TEST(Damage, OfAbilitiesThatLeadBackToThemselvesEnds) {
    CapturedLog log;
    TestContent content;
    AbilityTemplate& echo = content.AddAbility("echo");
    echo.targetTypes = {TargetingType::Self};
    // The ability leads back to itself in two ways, as an added ability and as a sub-ability of
    // its own output. That the test returns at all is part of the result; the message shows that
    // the chain was cut.
    echo.addedAbilities_id = {"echo"};
    echo.output.Make().subAbilities_id = {"echo"};
    echo.output->damage.Make().damageMin = Value(100);
    TestMatch match(content);
    match.Start();
    match.RunWith([](TestClient& client) {
        Entity& hero = client.HeroOf(1);
        hero.Abilities->Cast(*client.world.Setup.Config.GetAbilityById("echo"), FVector(), &hero,
                             hero.Modifiers);
    });
    match.Run(5);
    EXPECT_NE(log.Take().find("5005 Abilities lead back to themselves"), std::string::npos);
}

TEST(Damage, OfThornsAgainstThornsIsPaidOnce) {
    CapturedLog log;
    TestContent content;
    DamageModifierEffect& thorns = content.AddEffect("thorns").dmgReceiving.Make();
    thorns.value = Value(1);
    thorns.triggerOutput.Make().damage.Make().damageMin = Value(5);
    // The wearer deals the answer and the one who struck receives it. Hero 2 takes 20 and answers
    // with 5, hero 1 answers that with 5, and there it stops: 100 - 20 - 5 = 75 and 100 - 5 = 95.
    thorns.triggerOutputFrom = AbilityOutputTarget::Self;
    thorns.triggerOutputTarget = AbilityOutputTarget::Other;
    TestMatch match(content);
    match.Start();
    const AbilityOutput output = DamageOf(20);
    match.RunWith([&](TestClient& client) {
        for (int id : {1, 2}) {
            Entity& hero = client.HeroOf(id);
            hero.Effects->AddSelf({client.world.Setup.Config.GetEffectById("thorns")},
                                  hero.Modifiers);
        }
        client.world.AbilityOutputs->DeployDirectOutput(&output, client.HeroOf(1),
                                                        client.HeroOf(2));
        EXPECT_EQ(client.HeroOf(2).Health(), Whole(75)) << "a hit and one answer";
        EXPECT_EQ(client.HeroOf(1).Health(), Whole(95));
    });
}

}  // namespace
}  // namespace grindle
