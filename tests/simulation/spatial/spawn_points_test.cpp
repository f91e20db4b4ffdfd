/*
 * Checks how spawn points are handed out: in turns within a team, as a preview that uses up no
 * turn, and at random without repeats. Each test first fills the layout and then calls Make, which
 * loads it into the world and builds the spawn points from both, so lists added after that would
 * have no effect. The circles' uids tell which point was given.
 */
#include "simulation/spatial/spawn_points.h"

#include <gtest/gtest.h>

#include <set>

#include "config/gameplay/layout.h"
#include "config/gameplay/level_nodes.h"
#include "simulation/spatial/physics_world.h"

namespace grindle {
namespace {

class SpawnPointsTest : public testing::Test {
  protected:
    // A level with the circles 1 to 9, and a line that is no spawn point.
    SpawnPointsTest() {
        WorldLayoutLayerTemplate places;
        places.layer = PhysicsLayer::Trigger;
        for (int uid = 1; uid <= 9; ++uid) {
            PhysicsCircleTemplate circle;
            circle.uid = uid;
            circle.x2dp = uid * 100;
            places.circles.emplace_back(circle);
        }
        PhysicsLineTemplate line;
        line.uid = 10;
        // The edge is needed because loading refuses a line without points.
        line.edges.emplace_back(PhysicsLineEdge());
        places.lines.emplace_back(line);
        layout.layers.emplace_back(places);
    }
    void AddTeam(int id, std::initializer_list<int> uids) {
        LvlNodeIdListTemplate list;
        list.identifierId = id;
        list.nodeIds = uids;
        layout.teamSpawnPointsByTeamId.emplace_back(list);
    }
    SpawnPoints Make() {
        world.AddFromConfig(layout);
        return SpawnPoints(layout, world);
    }
    // No circle has the uid 0, so it can stand for null in the comparisons.
    static int Uid(const CircleShape* circle) { return circle ? circle->uid : 0; }

    WorldLayoutTemplate layout;
    PhysicsWorld world;
};

TEST_F(SpawnPointsTest, TeamsTakeTurnsThroughTheirOwn) {
    // 10 is the line and 99 does not exist, so only 4 remains. The second list for team 2 adds 5
    // to it, and the shared points follow after those of the teams.
    AddTeam(2, {4, 10, 99});
    AddTeam(1, {1, 2});
    AddTeam(2, {5});
    AddTeam(3, {});
    layout.teamSpawnPoints = {6, 7, 8};
    SpawnPoints spawns = Make();

    std::vector<int> all;
    for (const CircleShape* circle : spawns.All()) all.push_back(circle->uid);
    EXPECT_EQ(all, (std::vector{4, 5, 1, 2, 6, 7, 8}));

    EXPECT_EQ(Uid(spawns.GetNext(1, true)), 1);
    EXPECT_EQ(Uid(spawns.GetNext(1, false)), 2) << "a preview shows the next one";
    EXPECT_EQ(Uid(spawns.GetNext(1, true)), 2) << "and leaves it";
    EXPECT_EQ(Uid(spawns.GetNext(1, true)), 1);
    EXPECT_EQ(Uid(spawns.GetFirst(1)), 1);
    EXPECT_EQ(Uid(spawns.GetNext(2, true)), 4) << "the turns of others do not count";

    EXPECT_EQ(spawns.GetNext(3, true), nullptr) << "a team whose list is empty";
    // A team without a list gets the same shared point both times, although each call asks to take
    // it.
    for (int i = 0; i < 2; ++i) EXPECT_EQ(Uid(spawns.GetNext(5, true)), 7) << "one without a list";
}

TEST_F(SpawnPointsTest, RandomOnesComeOnceEachBeforeAnyComesAgain) {
    struct {
        int NextIndex(int count) { return ++draws % count; }
        int draws = 0;
    } random;
    layout.teamSpawnPoints = {1, 2, 3, 4, 5};
    SpawnPoints spawns = Make();
    // Five draws empty the set, so the second and third rounds show that it is filled again.
    for (int round = 0; round < 3; ++round) {
        std::set<int> seen;
        for (int i = 0; i < 5; ++i) seen.insert(Uid(spawns.TakeRandom(random)));
        EXPECT_EQ(seen, (std::set{1, 2, 3, 4, 5}));
    }

    SpawnPoints none;
    EXPECT_EQ(none.TakeRandom(random), nullptr);
    EXPECT_EQ(random.draws, 15) << "nothing to choose from, nothing drawn";
    EXPECT_EQ(none.GetFirst(1), nullptr);
}

}  // namespace
}  // namespace grindle
