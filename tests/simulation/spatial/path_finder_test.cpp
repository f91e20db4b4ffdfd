/*
 * Runs the path finder on small grids whose results can be worked out by hand, then on random ones
 * whose results are folded into one hash. FindPath returns the goal's node, or null if there is no
 * way, and the path is read backwards through origin until the start, whose origin is null. Costs
 * come from a Controls object, so a test changes the ground by changing its functions.
 */
#include "simulation/spatial/path_finder.h"

#include <gtest/gtest.h>

#include <functional>

#include "foundation/core/errors.h"
#include "support/bits.h"

namespace grindle {
namespace {

constexpr int kWall = QZPathFinder::NOT_PASSABLE_COST;

struct Controls {
    std::function<int(const PathNode&)> tileCost = [](const PathNode&) { return 100; };
    std::function<bool(const PathNode&)> accept = [](const PathNode&) { return false; };
    int goalRange = 0;

    int GoalRange() const { return goalRange; }
    int GetTileCost(const PathNode& node) const { return tileCost(node); }
    int GetPassingCost(const PathNode&, const PathNode&) const { return 100; }
    bool AcceptEnRouteTile(const PathNode& node) const { return accept(node); }
};

TEST(PathFinder, GoesStraightAcrossOpenGround) {
    QZPathFinder finder(3, 3);
    const PathNode* end = finder.FindPath(0, 0, 2, 2, 0, Controls());
    ASSERT_TRUE(end);
    EXPECT_EQ(finder.VisitedCount(), 3);
    // Two diagonal steps, each 100 for the tile and 100 for the passage.
    EXPECT_EQ(end->startToHereCost, 400);
    EXPECT_EQ(end->pathIndex, 2);
    EXPECT_EQ(end->origin->x, 1);
    EXPECT_EQ(end->origin->y, 1);

    EXPECT_EQ(finder.FindPath(1, 1, 1, 1, 0, Controls())->origin, nullptr) << "already there";
    EXPECT_EQ(finder.FindPath(0, 0, 9, -9, 0, Controls())->x, 2) << "a goal outside the grid";
    EXPECT_THROW(QZPathFinder(2, 3), Error);
}

TEST(PathFinder, GoesAroundWalls) {
    int wallLength = 5;
    Controls controls;
    // wallLength is captured by reference, so raising it later changes the wall without new
    // controls. At 5 it leaves rows 5 and 6 open.
    controls.tileCost = [&](const PathNode& n) {
        return n.x == 3 && n.y < wallLength ? kWall : 100;
    };
    QZPathFinder finder(7, 7);
    // The seed must not change the cost or the number of tiles visited here.
    for (int seed = 0; seed < 4; ++seed) {
        const PathNode* end = finder.FindPath(0, 0, 6, 0, seed, controls);
        ASSERT_TRUE(end);
        EXPECT_EQ(end->startToHereCost, 2200);
        EXPECT_EQ(finder.VisitedCount(), 16);
    }
    EXPECT_TRUE(finder.FindPath(3, 0, 6, 0, 0, controls)) << "out of a wall";
    EXPECT_FALSE(finder.FindPath(0, 0, 3, 0, 0, controls)) << "into a wall";

    wallLength = 7;
    EXPECT_FALSE(finder.FindPath(0, 0, 6, 0, 0, controls));
    // The wall now fills its column, so the search exhausts the 3 columns of 7 tiles on the near
    // side before it gives up.
    EXPECT_EQ(finder.VisitedCount(), 21);
}

TEST(PathFinder, MeasuresInHundredths) {
    const QZPathFinder finder(50, 3);
    EXPECT_EQ(finder.GetDistance(0, -1), 100);
    EXPECT_EQ(finder.GetDistance(1, 1), 141);
    EXPECT_EQ(finder.GetDistance(-4, 3), 500);
    // The true root is just above 57.28, yet 5727 is expected: what counts is the finder's own
    // arithmetic.
    EXPECT_EQ(finder.GetDistance(40, 41), 5727);
}

// The hash was worked out by other means than this code.
TEST(PathFinder, FindsTheSameWaysEverywhere) {
    constexpr int kWidth = 40, kHeight = 25;
    Numbers numbers;
    Bits bits;
    QZPathFinder finder(kWidth, kHeight);
    int costs[kWidth * kHeight];
    for (int search = 0; search < 300; ++search) {
        // Ten searches share a map. About three tiles in ten are walls and two in ten cost 150.
        if (search % 10 == 0) {
            for (int& cost : costs) {
                const int ground = numbers.Next(10);
                cost = ground < 3 ? kWall : ground < 5 ? 150 : 100;
            }
        }
        Controls controls;
        controls.tileCost = [&](const PathNode& node) { return costs[node.x + node.y * kWidth]; };
        controls.accept = [=](const PathNode& node) { return search % 7 == 0 && node.x == 20; };
        controls.goalRange = search % 5 == 0 ? search % 3 : 0;
        int at[4];
        for (int i = 0; i < 4; ++i) at[i] = numbers.Next(i % 2 ? kHeight : kWidth);
        const PathNode* node = finder.FindPath(at[0], at[1], at[2], at[3], search, controls);
        // The count goes in even when no way is found, so failed searches shape the hash as well.
        bits.Add(finder.VisitedCount());
        for (; node; node = node->origin) {
            for (int value : {node->x, node->y, node->startToHereCost}) bits.Add(value);
        }
    }
    EXPECT_EQ(bits.Hash(), 0x8de1eff5ffa54b78u);
}

}  // namespace
}  // namespace grindle
