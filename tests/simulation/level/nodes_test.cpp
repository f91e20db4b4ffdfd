/*
 * Wires small level scripts out of nodes that trigger each other by uid, plays them in a match and
 * checks what comes out. A script starts at a node for an event, such as the start or a hero
 * entering an area, and passes through waits, counters and other actions. In many tests it ends at
 * a node that gives points to team 1, so the score shows which paths ran and how often. Scripts
 * are completed before the match is built, and heroes are moved by hand to set off the areas.
 */
#include <gtest/gtest.h>

#include "config/gameplay/entities.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/gameplay/layout.h"
#include "config/gameplay/level_nodes_actions.h"
#include "config/gameplay/level_nodes_modes.h"
#include "config/gameplay/level_nodes_shapes.h"
#include "config/gameplay/level_nodes_triggers.h"
#include "config/gameplay/level_rules.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/level_scores.h"
#include "simulation/level/nodes/world_nodes.h"
#include "simulation/support/test_match.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

// A script that is watched by the score of team 1.
struct Script : TestContent {
    Script() {
        Settings().aiFillMaxDelaySecs2dp = 100;
        auto& circle = AddNode<LvlShapeCircleTemplate>(kArea);
        circle.radius2dp = 200;
        circle.layer = PhysicsLayer::Trigger;
    }
    // Adds a node whose action triggers the given uids, which may belong to nodes that are added
    // later. Nodes that keep their triggers elsewhere, or have none, go through AddNode directly.
    template <class T>
    T& Add(int uid, List<int> triggers) {
        T& node = AddNode<T>(uid);
        node.action.Make().triggers = std::move(triggers);
        return node;
    }
    // Gives a path an end that a test can see. With amounts such as 1, 10 and 100, the digits of
    // the sum tell which ends were reached and how often.
    void AddScore(int uid, int score) {
        auto& node = AddNode<LvlActTeamScoreTemplate>(uid);
        node.team = 1;
        node.score = score;
    }
    static constexpr int kArea = 90;  // a circle of 2 in the middle
};

int Score(TestMatch& match) {
    return match[0].world.Scores->GetTeamScore(1);
}

// Leaves it to the caller to run the frames in which the nodes can notice the move.
void Place(TestMatch& match, int player, FVector position) {
    match.RunWith([&](TestClient& client) {
        client.HeroOf(player).SetPosition(position);
        client.HeroOf(player).SetTargetPosition(position);
    });
}

// About 9.4 units from the middle, well outside the circle of 2.
const FVector kAway = FVector::FromWhole(8, 5);

TEST(Nodes, CountAndWait) {
    Script script;
    script.Add<LvlOnInitTemplate>(20, {21, 28});
    auto& wait = script.Add<LvlActWaitTemplate>(21, {22});
    wait.seconds2dp = 100;
    wait.count = 3;
    auto& counter = script.AddNode<LvlActCounterTemplate>(22);
    // Both bounds count as inside. The first pass matches the row 1 to 1, the second the row 2 to
    // 99, and the third that one and 3 to 3, so the passes give 1, 10 and 110 points.
    for (const auto& [min, max, node] : {std::tuple(1, 1, 23), {2, 99, 24}, {3, 3, 25}}) {
        LvlActCounterRow row;
        row.min = min;
        row.max = max;
        row.action.Make().triggers = {node};
        counter.countActions.emplace_back(std::move(row));
    }
    script.AddScore(23, 1);
    script.AddScore(24, 10);
    script.AddScore(25, 100);
    // A wait that repeats without end, until it is switched off.
    auto& endless = script.Add<LvlActWaitTemplate>(28, {29});
    endless.seconds2dp = 100;
    endless.count = -1;
    script.AddScore(29, 1000);
    script.Add<LvlOnInitTemplate>(30, {31});
    // Switches the endless wait off after 2.5 seconds, between its second and its third round.
    script.Add<LvlActWaitTemplate>(31, {32}).seconds2dp = 250;
    script.AddNode<LvlActEnableDisableNodeTemplate>(32).disables = {28};
    TestMatch match(script);
    std::vector<int> scores;
    // Looks about once a second and keeps a score just when it has changed. The first second
    // brings 1 + 1000, the next 10 + 1000, and the third 10 + 100 without the endless wait, hence
    // 1001, 2011 and 2121. The looks after that must find nothing new.
    for (int second = 0; second < 6; ++second, match.Run(16)) {
        if (scores.empty() || scores.back() != Score(match)) scores.push_back(Score(match));
    }
    EXPECT_EQ(scores, (std::vector{0, 1001, 2011, 2121}));
}

// Scripts that lead back to themselves neither hold up the frame nor eat the memory, and what waits
// meanwhile gets its turn.
TEST(Nodes, ThatLeadBackToThemselvesEnd) {
    constexpr uint32_t kThing = 7;
    CapturedLog log;
    Script script;
    // The well-behaved script: its single point after one second shows that the others did not
    // starve it.
    script.Add<LvlOnInitTemplate>(10, {11});
    script.Add<LvlActWaitTemplate>(11, {12}).seconds2dp = 100;
    script.AddScore(12, 1);
    script.Add<LvlOnInitTemplate>(20, {21, 22, 23, 26});
    // The row matches each count from 1 on and triggers its own counter twice, so the pending work
    // would double each round: after 20 rounds that is more than a million.
    LvlActCounterRow always;
    always.min = 1;
    always.max = INT_MAX;
    always.action.Make().triggers = {21, 21};
    script.AddNode<LvlActCounterTemplate>(21).countActions.emplace_back(std::move(always));
    script.Add<LvlActWaitTemplate>(22, {22}).count = -1;
    auto& objective = script.AddNode<LvlObjectiveTemplate>(23);
    objective.count = 1;
    // The two objectives name each other as parent, so a walk up the parents would never reach a
    // top.
    objective.parent = 24;
    script.AddNode<LvlObjectiveTemplate>(24).parent = 23;
    // Each new entity triggers the spawning of another, which is again a new entity.
    script.Add<LvlOnEntityCreateTemplate>(25, {26});
    script.AddEntity<BasicEntityTemplate>(kThing);
    script.AddNode<LvlActSpawnEntityTemplate>(26).entity_id = kThing;
    auto& flag = script.AddNode<LvlPickupFlagSpawnTemplate>(27);  // another for each thing
    flag.flagEntity_id = kThing;
    flag.spawnCloneFlagTrigger = 25;
    flag.cloneSpawnsAtStart = true;
    TestMatch match(script);
    match.Run(20);
    EXPECT_EQ(Score(match), 1);
}

TEST(Nodes, WatchTheirAreas) {
    Script script;
    auto& enter = script.Add<LvlOnEnterAreaTemplate>(20, {22});
    enter.areas = {Script::kArea};
    enter.who.Make().team = 1;
    auto& stay = script.Add<LvlWithinAreaTemplate>(21, {23});
    stay.area = Script::kArea;
    stay.who.Make().team = 1;
    stay.withinForSecs2dp = 100;
    script.AddScore(22, 1);
    script.AddScore(23, 10);
    TestMatch match(script);
    match.Start();
    // The scores add up from row to row. A short visit gives 1 for entering. The next visit gives
    // 1 again and, after a full second inside, 10, which makes 12. The last row puts the hero
    // where he already is, so it counts as staying and not as entering: 12 + 10 = 22.
    struct {
        int player;
        FVector place;
        int frames, score;
    } const rows[] = {
        {2, FVector(), 40, 0},                           // the wrong team
        {1, FVector(), 5, 1},   {1, kAway, 5, 1},        // only passes
        {1, FVector(), 20, 12}, {1, FVector(), 16, 22},  // each second again
    };
    for (const auto& row : rows) {
        Place(match, row.player, row.place);
        match.Run(row.frames);
        EXPECT_EQ(Score(match), row.score);
    }
}

TEST(Nodes, KeepValuesForTheTeamThatCameLast) {
    Script script;
    for (int team : {1, 2}) {
        auto& enter = script.Add<LvlOnEnterAreaTemplate>(20 + team, {});
        enter.areas = {Script::kArea};
        enter.who.Make().team = team;
    }
    auto& value = script.AddNode<LvlStoreValueTemplate>(25);
    // The position in the list stands for the team: node 21 starts it for team 1 and node 22 for
    // team 2.
    value.triggerStartsPerTeam = {21, 22};
    // One value takes half a second, so the four that are needed take two seconds.
    value.durationForOneValue2dp = 50;
    value.scoreWhenReachValue2dp = 400;  // two seconds
    value.scoreForReachingValue = 5;
    TestMatch match(script);
    match.Start();
    Place(match, 1, FVector());
    // Each team holds the area for about one second, which is worth two values. Neither would
    // reach four alone, so team 2 gets its points just because the value is kept when the holder
    // changes.
    match.Run(16);
    Place(match, 1, kAway);
    Place(match, 2, FVector());
    match.Run(16);
    EXPECT_EQ(Score(match), 0);
    EXPECT_EQ(match[0].world.Scores->GetTeamScore(2), 5) << "with what the others had gathered";
}

TEST(Nodes, GiveEffectsAndTakeThemBack) {
    Script script;
    script.AddEffect("guard").shield.Make().amount = Value(10);
    script.AddEffect("aura").shield.Make().amount = Value(3);
    auto& enter = script.Add<LvlOnEnterAreaTemplate>(20, {21});
    enter.areas = {Script::kArea};
    enter.who.Make().team = 1;
    auto& give = script.AddNode<LvlActGiveEffectTemplate>(21);
    give.who.Make().team = 2;
    give.effect_id = "guard";
    // The effect goes to team 2 when team 1 enters, and it ends when team 2 enters itself, which
    // is what node 22 watches.
    give.removeOn = {22};
    auto& leave = script.Add<LvlOnEnterAreaTemplate>(22, {});
    leave.areas = {Script::kArea};
    leave.who.Make().team = 2;
    auto& aura = script.AddNode<LvlActAreaEffectTemplate>(23);
    aura.areas = {Script::kArea};
    aura.who.Make().team = -1;
    aura.effect_id = "aura";
    TestMatch match(script);
    match.Start();
    // Runs two frames before reading, so that the last move has had its effect on the shields.
    const auto shields = [&] {
        match.Run(2);
        return std::pair(match[0].HeroOf(1).TotalShield().IntValue(),
                         match[0].HeroOf(2).TotalShield().IntValue());
    };
    Place(match, 1, FVector());
    // The hero in the area has the 3 of the aura, while the other has the 10 of the guard wherever
    // he stands. Leaving the area takes away the aura but not the guard. When player 2 steps in,
    // he loses the guard and gets the aura, so 3 is left and not 13.
    EXPECT_EQ(shields(), std::pair(3, 10));
    Place(match, 1, kAway);
    EXPECT_EQ(shields(), std::pair(0, 10));
    Place(match, 2, FVector());
    EXPECT_EQ(shields(), std::pair(0, 3));
}

TEST(Nodes, EscortWavesAlongTheirWays) {
    Script script;
    constexpr uint32_t kCart = 5;
    script.AddEntity<BasicEntityTemplate>(kCart).speed = Value(10);
    auto& way = script.AddNode<LvlShapeLineTemplate>(20);
    way.layer = PhysicsLayer::Trigger;
    way.radius2dp = 50;
    for (int x : {-500, 0, 500}) {
        PhysicsLineEdge point;
        point.x2dp = x;
        way.points.emplace_back(std::move(point));
    }
    auto& escort = script.AddNode<LvlModesEscortTemplate>(21);
    escort.entity_id = kCart;
    escort.wayPointsPerTeam = {20, 20};
    // Two waves, each after a wait of one second, worth 3 and 4 points when they have made their
    // way. Different amounts show in the score which wave has come in.
    for (int points : {3, 4}) {
        LvlModesEscortStep step;
        step.teamsMask = 1;
        step.waitSeconds2dp = 100;
        step.givePoints = points;
        escort.spawnSequence.emplace_back(std::move(step));
    }
    TestMatch match(script);
    match.Start();
    std::vector<int> scores;
    // Reads the score on each frame, so a wrong value in between could not slip past: it has to go
    // from 0 to 3 and then to 3 + 4 = 7.
    for (int frame = 0; frame < 400; ++frame, match.Run()) {
        if (scores.empty() || scores.back() != Score(match)) scores.push_back(Score(match));
    }
    EXPECT_EQ(scores, (std::vector{0, 3, 7}));
}

TEST(Nodes, ThereIsOneForEachTemplate) {
    // Goes through the registered template types instead of a list kept here, so a new type is
    // covered without a change to this test. A node is created from the defaults of each, and a
    // throw means that the type cannot be created.
    for (const auto& [number, type] : LvlNodeTemplate::kType.family->members) {
        const auto& node = static_cast<const LvlNodeTemplate&>(type->functions.defaults());
        EXPECT_NO_THROW(CreateLevelNode(node)) << type->name << " has no row in node_kinds.cpp";
    }
}

}  // namespace
}  // namespace grindle
