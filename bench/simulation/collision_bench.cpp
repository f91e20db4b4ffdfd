/*
 * Times the spatial parts of the simulation: moving bodies, casting rays, testing circles, laying
 * tiles, finding paths and taking square roots. All but the last work on a fresh Arena made before
 * the timed loop. Their inputs come from a counter or a simple recurrence, so they vary from round
 * to round and yet are the same in every run.
 */
#include <benchmark/benchmark.h>

#include "arena.h"
#include "simulation/spatial/path_finder.h"
#include "simulation/spatial/path_tiles.h"

namespace grindle {
namespace {

// One frame of walking for every body, each on a zigzag that often ends at a wall.
void MoveBodies(benchmark::State& state) {
    Arena arena;
    int frame = 0;
    for (auto _ : state) {
        ++frame;
        for (int i = 0; i < kBodies; ++i) {
            // The heading turns by 77 degrees every 40 frames, and the bodies start 30 degrees
            // apart. In frame 80 body 3 heads for 2 * 77 + 90 = 244 degrees.
            const FixedNumber heading = FixedNumber::FromInt((frame / 40 * 77 + i * 30) % 360);
            const FVector way = FVector::FromDegrees(heading) * FixedNumber::OneThird;
            arena.bodies[i]->Move(way, PhysicsUtils::WalkCollisionMask);
        }
    }
    state.SetItemsProcessed(state.iterations() * kBodies);
}
BENCHMARK(MoveBodies);

// Lines of sight across a third of the arena.
void CastRays(benchmark::State& state) {
    Arena arena;
    int i = 0;
    for (auto _ : state) {
        const FVector from = arena.bodies[i++ % kBodies]->Position;
        // The counter has already moved on here: the first ray starts at body 0, but its way is
        // made from 1, which gives (-9, -5).
        const FVector way = FVector::FromWhole(i % 21 - 10, i % 13 - 6);
        RayCastResult result;
        benchmark::DoNotOptimize(arena.world.TestCircleRay(
            RayCast(from, way, FixedNumber()), result, PhysicsUtils::ShootObstaclesMask));
    }
}
BENCHMARK(CastRays);

void TestCircles(benchmark::State& state) {
    Arena arena;
    int i = 0;
    for (auto _ : state) {
        ++i;
        // The centres stay within 26 and 18 of the middle, inside the outer wall. As 53 and 37
        // share no factor, the places repeat only after 1,961 rounds.
        benchmark::DoNotOptimize(
            arena.world.TestCircle(FVector::FromWhole(i % 53 - 26, i % 37 - 18), FixedNumber::Half,
                                   PhysicsUtils::WalkableCollisionMask));
    }
}
BENCHMARK(TestCircles);

// One search from end to end of the arena.
void FindPaths(benchmark::State& state) {
    Arena arena;
    const TileGrid grid =
        GenerateTiles(arena.world, {arena.bodies[0]->Position}, FixedNumber::FromInt(1));
    struct Controls {
        int GoalRange() const { return 0; }
        int GetTileCost(const PathNode& node) const {
            // Tiles are stored row by row. In a grid 10 wide, the node (3, 2) is tile 23.
            const Tile& tile = grid.tiles[static_cast<size_t>(node.x + node.y * grid.width)];
            return tile.Blockers ? QZPathFinder::NOT_PASSABLE_COST : tile.Cost;
        }
        int GetPassingCost(const PathNode&, const PathNode&) const { return 100; }
        bool AcceptEnRouteTile(const PathNode&) const { return false; }
        const TileGrid& grid;
    };
    QZPathFinder finder(grid.width, grid.height);
    int64_t visits = 0;
    int frame = 0;
    for (auto _ : state) {
        ++frame;
        // Start and goal move up the left and right edges at different paces. With a height of 50,
        // frame 9 searches from row 13 to row 49.
        const int y = frame * 7 % grid.height;
        const int goalY = frame * 11 % grid.height;
        benchmark::DoNotOptimize(
            finder.FindPath(0, y, grid.width - 1, goalY, frame, Controls{grid}));
        visits += finder.VisitedCount();
    }
    // The sum is divided by the number of rounds, so the counter shows the mean visits of one
    // search.
    state.counters["visits"] =
        benchmark::Counter(static_cast<double>(visits), benchmark::Counter::kAvgIterations);
}
BENCHMARK(FindPaths);

void LayTiles(benchmark::State& state) {
    Arena arena;
    for (auto _ : state) {
        // FindPaths does this work once before its loop; here it is what is timed.
        benchmark::DoNotOptimize(
            GenerateTiles(arena.world, {arena.bodies[0]->Position}, FixedNumber::Two));
    }
}
BENCHMARK(LayTiles);

void SquareRoots(benchmark::State& state) {
    int64_t raw = 1;
    for (auto _ : state) {
        // Runs 1, 10, 73, 514 and so on. The remainder keeps the raw value from 0 to 6,553,599, so
        // it is never negative and the product cannot overflow.
        raw = (raw * 7 + 3) % 6553600;
        benchmark::DoNotOptimize(FixedMath::Sqrt(FixedNumber(raw)));
    }
}
BENCHMARK(SquareRoots);

}  // namespace
}  // namespace grindle
