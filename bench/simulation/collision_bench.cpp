#include <benchmark/benchmark.h>

#include <memory>

#include "simulation/spatial/physics_layers.h"
#include "simulation/spatial/physics_world.h"

namespace grindle {
namespace {

constexpr int kBodies = 12;

// An arena of the usual size: an outer wall, 40 blocks inside it, places that only scripts ask for,
// and the bodies of a fight.
class Arena {
  public:
    Arena() {
        AddBox(-30, -20, 60, 40, false);
        for (int column = 0; column < 8; ++column) {
            for (int row = 0; row < 5; ++row) {
                AddBox(-26 + column * 7, -17 + row * 8, 2 + row % 2, 2 + column % 3, true);
            }
        }
        for (int i = 0; i < 20; ++i) {
            Add(std::make_unique<CircleShape>(FVector::FromWhole(i * 3 - 28, 0), FixedNumber::Two),
                LayerMask(PhysicsLayer::Trigger));
        }
        for (int i = 0; i < kBodies; ++i) {
            Add(std::make_unique<CircleShape>(FVector::FromWhole(i * 4 - 23, i % 4 * 8 - 12),
                                              FixedNumber::Half),
                LayerMask(PhysicsLayer::Entity));
            bodies.push_back(static_cast<CircleShape*>(shapes_.back().get()));
        }
    }

    PhysicsWorld world;
    std::vector<CircleShape*> bodies;

  private:
    void AddBox(int x, int y, int width, int height, bool clockwise) {
        std::vector<FVector> points = {FVector::FromWhole(x, y), FVector::FromWhole(x, y + height),
                                       FVector::FromWhole(x + width, y + height),
                                       FVector::FromWhole(x + width, y)};
        // The level's edge is a line around the players, not an area.
        if (!clockwise) points.push_back(points[0]);
        Add(std::make_unique<LineShape>(FixedNumber::Quarter, std::move(points), clockwise),
            LayerMask(PhysicsLayer::Wall));
    }
    void Add(std::unique_ptr<Shape> shape, int mask) {
        shape->layerMask = mask;
        world.AddShape(*shape);
        shapes_.push_back(std::move(shape));
    }

    std::vector<std::unique_ptr<Shape>> shapes_;
};

// One frame of walking for every body, each on a zigzag that often ends at a wall.
void MoveBodies(benchmark::State& state) {
    Arena arena;
    int frame = 0;
    for (auto _ : state) {
        ++frame;
        for (int i = 0; i < kBodies; ++i) {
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
        const FVector way = FVector::FromWhole(i % 21 - 10, i % 13 - 6);
        RayCastResult result;
        int layerHit;
        benchmark::DoNotOptimize(arena.world.TestCircleRay(
            RayCast(from, way, FixedNumber()), result, PhysicsUtils::ShootObstaclesMask, layerHit));
    }
}
BENCHMARK(CastRays);

void TestCircles(benchmark::State& state) {
    Arena arena;
    int i = 0;
    for (auto _ : state) {
        ++i;
        benchmark::DoNotOptimize(
            arena.world.TestCircle(FVector::FromWhole(i % 53 - 26, i % 37 - 18), FixedNumber::Half,
                                   PhysicsUtils::WalkableCollisionMask));
    }
}
BENCHMARK(TestCircles);

void SquareRoots(benchmark::State& state) {
    int64_t raw = 1;
    for (auto _ : state) {
        raw = (raw * 7 + 3) % 6553600;
        benchmark::DoNotOptimize(FixedMath::Sqrt(raw));
    }
}
BENCHMARK(SquareRoots);

}  // namespace
}  // namespace grindle
