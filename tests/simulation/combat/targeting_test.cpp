#include <gtest/gtest.h>

#include "config/gameplay/abilities.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/level_rules.h"
#include "simulation/combat/cast_data.h"
#include "simulation/combat/world_ability_targeting.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_position.h"
#include "simulation/entities/world_entities.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "simulation/support/test_match.h"

namespace grindle {
namespace {

AbilityTemplate& Aimed(TestContent& content, const std::string& id, AimingType type, double width) {
    AbilityTemplate& ability = content.AddAbility(id);
    ability.aimingType = type;
    ability.width = Value(width);
    ability.distance = Value(5);
    ability.targetCount = Value(9);
    return ability;
}

TEST(Targeting, SeesWhatLiesInItsShape) {
    TestContent content;
    Aimed(content, "cone", AimingType::Cone, 60);
    Aimed(content, "strip", AimingType::Directional, 2);
    Aimed(content, "area", AimingType::Area, 2);
    struct {
        const char* ability;
        int x, y;  // hundredths from the caster, who looks along x; the area lies 4 ahead
        bool isHit;
        const char* why;
    } const rows[] = {
        {"cone", 400, 140, true, "20 degrees aside"},
        {"cone", 300, 300, false, "45 degrees aside and far from the middle"},
        {"cone", 60, 60, true, "45 degrees aside but near the middle"},
        {"cone", -100, 0, false, "behind"},
        {"cone", 549, 0, true, "its body reaches into the range"},
        {"cone", 552, 0, false, "beyond the range"},
        {"strip", 300, 149, true, "its body touches the strip"},
        {"strip", 300, 152, false, "beside the strip"},
        {"strip", -100, 0, false, "behind"},
        {"area", 649, 0, true, "its body reaches into the circle"},
        {"area", 652, 0, false, "outside"},
        {"area", 400, 0, true, "in the very middle"},
    };
    TestMatch match(content);
    match.Start();
    for (const auto& row : rows) {
        match.RunWith([&](TestClient& client) {
            Entity& caster = client.HeroOf(1);
            const FVector from = FVector::FromWhole(0, -2);
            caster.SetPosition(from);
            caster.SetFacing(FVector::FromWhole(1, 0));
            client.HeroOf(2).SetPosition(from + FVector::FromTwoDecimal(row.x, row.y));
            List<CastDataTarget> found;
            client.world.AbilityTargeting->FindTargets(
                caster, *client.world.Setup.Config.GetAbilityById(row.ability),
                from + FVector::FromWhole(4, 0), found, caster.Modifiers, 0);
            EXPECT_EQ(!found.empty(), row.isHit) << row.ability << ": " << row.why;
        });
    }
}

TEST(Targeting, HitsWhomTheAbilityMeans) {
    TestContent content;
    content.Rules().maxPlayers = 4;
    using Types = List<TargetingType>;
    const auto add = [&](const std::string& id, Types types) {
        AbilityTemplate& ability = Aimed(content, id, AimingType::Area, 9);
        ability.targetTypes = std::move(types);
        return &ability;
    };
    add("enemies", {});
    add("self", {TargetingType::Self});
    add("friends", {TargetingType::OtherFriendly, TargetingType::Self});
    add("neutral", {TargetingType::Neutral});
    add("visible", {})->includeInvisible = false;
    add("first", {TargetingType::Enemy, TargetingType::OtherFriendly})->targetCount = Value(1);
    add("nobody", {})->targetCount = Value(-1);
    struct {
        const char* ability;
        std::vector<int> players;  // nearest first; 0: a neutral hero
    } const rows[] = {
        {"enemies", {4, 2}}, {"self", {1}},  {"friends", {1, 3}}, {"neutral", {0}},
        {"visible", {2}},    {"first", {3}}, {"nobody", {}},
    };
    TestMatch match(content, 4);
    match.Start();
    match.RunWith([&](TestClient& client) {
        const int distances[] = {0, 4, 2, 3};
        for (int id = 1; id <= 4; ++id) {
            client.HeroOf(id).SetPosition(FVector::FromWhole(distances[id - 1], 0));
        }
        (void)client.HeroOf(4).Effects->InvisibilityLock.Lock();
        Entity& neutral = client.world.entityFactory->Create(
            client.world.Setup.Config.GetEntityById(TestContent::kHero),
            client.world.Players->Neutral());
        client.world.Entities->Add(neutral);
        Entity& caster = client.HeroOf(1);
        for (const auto& row : rows) {
            List<CastDataTarget> found;
            client.world.AbilityTargeting->FindTargets(
                caster, *client.world.Setup.Config.GetAbilityById(row.ability), FVector(), found,
                caster.Modifiers, 0);
            std::vector<int> players;
            for (const CastDataTarget& target : found) {
                players.push_back(target.Target->Owner.Uid());
            }
            EXPECT_EQ(players, row.players) << row.ability;
        }
    });
}

// A player hits what he saw, as far back as anybody remembers, whatever frame he names.
TEST(Targeting, LooksBackToTheFrameOfThePlayer) {
    TestMatch match;
    match.Start();
    match.RunWith([](TestClient& client) {
        client.HeroOf(2).SetPosition(FVector());
        client.HeroOf(2).SetTargetPosition(FVector::FromWhole(8, 0));
    });
    match.Run(10);
    const EntityPosition& hero = *match[0].HeroOf(2).Positioning;
    const int now = match[0].world.Frame();
    const auto at = [&](int frame) { return hero.GetPositionAtFrame(frame).X(); };
    const FixedNumber step = hero.Position().X() - at(now - 2);
    EXPECT_GT(step, 0);
    for (int frame : {0, now - 1, now, now + 1, INT_MAX}) EXPECT_EQ(at(frame), hero.Position().X());
    for (int frame : {now - 6, now - 7, -1, INT_MIN}) EXPECT_EQ(at(frame), at(now - 6));
    EXPECT_LT(at(now - 6), at(now - 2));
}

}  // namespace
}  // namespace grindle
