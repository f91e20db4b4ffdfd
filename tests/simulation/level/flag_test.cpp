/*
 * Plays matches around one flag and checks who holds it, where it lies and what it scores.
 * FlagContent sets up the level, and a test changes it before the TestMatch is built from it.
 * Place() then moves heroes in all worlds alike and lets frames pass, while the checks look at the
 * first world only. At 15 frames a second, the usual wait of 20 frames is a little more than the
 * second needed to take the flag.
 */
#include "simulation/level/nodes/flag_node.h"

#include <gtest/gtest.h>

#include "config/gameplay/abilities.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/level_nodes_modes.h"
#include "config/gameplay/level_nodes_shapes.h"
#include "config/gameplay/level_rules.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/entities/entity.h"
#include "simulation/level/level_rule_messaging.h"
#include "simulation/level/level_scores.h"
#include "simulation/level/nodes/world_nodes.h"
#include "simulation/players/world_player.h"
#include "simulation/support/test_match.h"

namespace grindle {
namespace {

// A flag in the middle, to be held for a second before it is taken, and a home for each team.
struct FlagContent : TestContent {
    static constexpr uint32_t kFlag = 5;
    FlagContent() {
        // Kills bring nothing, so the scores below come from the flag alone.
        Rules().steps[0]->scorePerKill = 0;
        Rules().zoneCaptureSeconds2dp = 100;
        Rules().zoneDecaptureSeconds2dp = 100;
        AddEntity<BasicEntityTemplate>(kFlag);
        for (int team : {1, 2}) {
            auto& home = AddNode<LvlShapeCircleTemplate>(30 + team);
            // The homes are circles of radius 2 around (-8, 0) for team 1 and (8, 0) for team 2.
            home.x2dp = team == 1 ? -800 : 800;
            home.radius2dp = 200;
            home.layer = PhysicsLayer::Trigger;
        }
        flag = &AddNode<LvlPickupFlagSpawnTemplate>(40);
        flag->flagEntity_id = kFlag;
        flag->scoreOnPickup = 1;
        flag->scoreOnTeamAreaDrop = 10;
        flag->teamFlagDropAreas = {31, 32};
    }
    LvlPickupFlagSpawnTemplate* flag;
};

LvlPickupFlagSpawnNode& FlagOf(TestClient& client) {
    return *client.world.Nodes->FindNodeType<LvlPickupFlagSpawnNode>();
}

void Place(TestMatch& match, int player, FVector position, int frames = 0) {
    match.RunWith([&](TestClient& client) {
        client.HeroOf(player).SetPosition(position);
        // The target moves along, or the hero would walk off towards his old one.
        client.HeroOf(player).SetTargetPosition(position);
    });
    match.Run(frames);
}

TEST(Flag, IsTakenLostAndBroughtHome) {
    // The inner parentheses keep this from being read as the declaration of a function.
    TestMatch match((FlagContent()));
    match.Start();
    const LvlPickupFlagSpawnNode& flag = FlagOf(match[0]);
    const LevelScores& scores = *match[0].world.Scores;
    // No frame passes between the two calls, so neither hero is alone with the flag at first. The
    // 30 frames are two seconds, twice what one hero would need.
    Place(match, 1, FVector());
    Place(match, 2, FVector::FromWhole(1, 0), 30);
    EXPECT_TRUE(flag.IsFlagOnGround()) << "nobody takes it while both are there";
    // This is 5 away from the middle of his home, so he is out of it and away from the flag as
    // well.
    Place(match, 2, FVector::FromWhole(8, 5), 20);
    EXPECT_EQ(flag.CarryingEntity(), &match[0].HeroOf(1));
    EXPECT_EQ(scores.GetTeamScore(1), 1);

    Place(match, 1, FVector::FromWhole(0, 3));
    // The hero dies before the next frame, so the flag has to be found where he was moved last,
    // not where he took it.
    match.RunWith([](TestClient& client) { client.HeroOf(1).SetHealth(FixedNumber::Zero); });
    match.Run();
    EXPECT_TRUE(flag.IsFlagOnGround());
    EXPECT_EQ(flag.Position(), FVector::FromWhole(0, 3)) << "where its carrier died";

    Place(match, 2, FVector::FromWhole(0, 3), 20);
    EXPECT_EQ(flag.CarryingEntity(), &match[0].HeroOf(2));
    Place(match, 2, FVector::FromWhole(-8, 0), 2);
    EXPECT_EQ(scores.GetTeamScore(2), 1) << "not the home of this team";
    Place(match, 2, FVector::FromWhole(8, 0), 2);
    // One point for the pickup and ten for bringing it home.
    EXPECT_EQ(scores.GetTeamScore(2), 11);
    EXPECT_EQ(flag.CarryingEntity(), nullptr);
    // For a while the flag is neither carried nor on the ground.
    EXPECT_FALSE(flag.IsFlagOnGround());
    match.Run(20);
    EXPECT_TRUE(flag.IsFlagOnGround()) << "back after a second";
}

struct Announcements : Live {
    explicit Announcements(GameWorld& world) {
        world.FindComponent<LevelRuleMessaging>()->MessageTriggered.Add(
            Bind<&Announcements::OnMessage>(this));
    }
    void OnMessage(const LevelRuleMessage& message) { all += message.text + "|"; }
    std::string all;
};

TEST(Flag, ACarrierWhoIsStoppedAtHomeHasNoTouchDown) {
    FlagContent content;
    // Two seconds at home, which are 30 frames, before the drop counts.
    content.flag->flagDropAreasDelaySecs2dp = 200;
    TestMatch match(content);
    match.Start();
    Announcements announced(match[0].world);
    Place(match, 1, FVector(), 20);
    // 18 frames are fewer than 30: the countdown is said, but there is no touch down yet.
    Place(match, 1, FVector::FromWhole(-8, 0), 18);
    EXPECT_EQ(announced.all, "2|1|");
    Place(match, 1, FVector(), 2);
    // Leaving sends an empty text, which shows as the lone bar at the end. The exchange clears the
    // list, so the second countdown is compared from its start.
    EXPECT_EQ(std::exchange(announced.all, ""), "2|1||");
    Place(match, 1, FVector::FromWhole(-8, 0), 0);
    // The score must stay at 1 in the frames before the announcement. The bound of 500 frames ends
    // the loop if it does not come.
    while (announced.all != "2|1|Touch Down!|" && match[0].world.Frame() < 500) {
        ASSERT_EQ(match[0].world.Scores->GetTeamScore(1), 1);
        match.Run();
    }
    EXPECT_EQ(match[0].world.Scores->GetTeamScore(1), 11) << "it is true when it is said";
    match.Run(20);
    EXPECT_EQ(announced.all, "2|1|Touch Down!|");
}

// His guild and the list of the best go by it, also when his point ends the match.
TEST(Flag, IsTheMeritOfWhoBringsItHome) {
    FlagContent content;
    // The pickup and the drop make exactly 11, so the goal that is counted is also the one that
    // ends the match.
    content.Rules().winningScore = 11;
    TestMatch match(content);
    match.Start();
    Place(match, 1, FVector(), 20);
    Place(match, 1, FVector::FromWhole(-8, 0), 2);
    EXPECT_TRUE(match[0].world.HasEnded());
    const auto goals = [&](int player) {
        return match[0].HeroOf(player).Owner.Stats().Get(PlayerStatKey::LevelGoalScored);
    };
    EXPECT_EQ(goals(1), 1);
    EXPECT_EQ(goals(2), 0);
}

TEST(Flag, IsPassedInPlaceOfShooting) {
    FlagContent content;
    content.Rules().maxPlayers = 4;
    content.flag->passFlagAbility_id = "pass";
    content.flag->passFlagOutputTag = "passed";
    AbilityTemplate& pass = content.AddAbility("pass");
    pass.aimingType = AimingType::Area;
    pass.targetTypes = {TargetingType::OtherFriendly};
    pass.width = Value(1);
    pass.distance = Value(9);
    pass.targetCount = Value(1);
    // The same tag as in passFlagOutputTag, which ties the output of this ability to the flag.
    pass.output.Make().eventTags = {"passed"};
    TestMatch match(content, 3);
    match.Start();
    const LvlPickupFlagSpawnNode& flag = FlagOf(match[0]);
    // The receiver stands 5 away, within the distance of 9, before player 1 takes the flag.
    Place(match, 3, FVector::FromWhole(5, 0));
    Place(match, 1, FVector(), 20);
    ASSERT_EQ(flag.CarryingEntity(), &match[0].HeroOf(1));
    const auto shoot = [&](int player, FVector target) {
        match.RunWith([&](TestClient& client) {
            // Both shots use the primary weapon; whether it passes depends on who carries the
            // flag.
            client.HeroOf(player).Abilities->UseWeapon(WeaponTypeAssignment::Primary, target, 0);
        });
        match.Run(5);
    };
    shoot(1, FVector::FromWhole(5, 0));
    EXPECT_EQ(flag.CarryingEntity(), &match[0].HeroOf(3));
    // Player 1 no longer has the flag, so the same shot at the same place must leave it with
    // player 3.
    shoot(1, FVector::FromWhole(5, 0));
    EXPECT_EQ(flag.CarryingEntity(), &match[0].HeroOf(3)) << "the gun again";
}

}  // namespace
}  // namespace grindle
