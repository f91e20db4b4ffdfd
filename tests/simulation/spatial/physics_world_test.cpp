/*
 * Checks shapes on their own, then a circle that moves among them, then the layer masks. Shapes
 * answer overlap tests and report what a moving circle meets; the world asks those whose layers
 * match the given mask; and Move turns the answer into a new position. The last movement test
 * chains thousands of moves into one hash, so a change in a single bit of the arithmetic shows up.
 */
#include "simulation/spatial/physics_world.h"

#include <gtest/gtest.h>

#include "config/gameplay/layout.h"
#include "foundation/core/errors.h"
#include "simulation/spatial/physics_layers.h"
#include "support/bits.h"

namespace grindle {
namespace {

constexpr int kWall = BitMaskUtils::GetMask(PhysicsLayer::Wall);
constexpr FixedNumber kHalf = FixedNumber::Half;

// Doubles enter the tests through here. The hash test does without them and builds its numbers
// from integers, so that no floating-point rounding can reach the hash.
FixedNumber At(double value) {
    return FixedNumber::FromUnreliable(value);
}
FVector At(double x, double y) {
    return FVector(At(x), At(y));
}
void ExpectNear(FVector got, double x, double y) {
    EXPECT_NEAR(got.X().DoubleValue(), x, 0.002);
    EXPECT_NEAR(got.Y().DoubleValue(), y, 0.002);
}

std::vector<FVector> Square() {
    return {At(0, 0), At(0, 10), At(10, 10), At(10, 0)};
}
std::vector<FVector> Corner() {
    return {At(0, 0), At(10, 0), At(10, 10)};
}

TEST(Shapes, KnowWhatOverlapsThem) {
    const LineShape wall(kHalf, {At(0, 0), At(10, 0)}, false);
    const LineShape square(FixedNumber(), Square(), true);
    const LineShape openSquare(FixedNumber(), Square(), false);
    const LineShape corner(kHalf, Corner(), false);
    const LineShape closedCorner(kHalf, Corner(), true);
    const CircleShape circle(At(5, 0), At(1));
    // The radii add up: a wall of 0.5 and a circle of 0.5 overlap up to a distance of 1, touching
    // included. The point (4, 5) lies outside the triangle but only about 0.71 from its diagonal,
    // so it is the closing side that makes the difference there.
    struct {
        const char* what;
        const Shape& shape;
        double x, y, radius;
        bool overlaps;
    } const cases[] = {
        {"beside a wall", wall, 5, 1.4, 0.5, false},
        {"touching a wall", wall, 5, 1, 0.5, true},
        {"past its end, within reach", wall, 11, 0, 0.5, true},
        {"past its end, out of reach", wall, 11.1, 0, 0.5, false},
        {"inside a closed line", square, 5, 5, 0, true},
        {"inside an open one", openSquare, 5, 5, 0, false},
        {"on the missing side", corner, 4, 5, 0.5, false},
        {"on the closing side", closedCorner, 4, 5, 0.5, true},
        {"touching a circle", circle, 3.5, 0, 0.5, true},
    };
    for (const auto& known : cases) {
        EXPECT_EQ(known.shape.TestCircle(At(known.x, known.y), At(known.radius)), known.overlaps)
            << known.what;
    }
}

TEST(Shapes, ReportWhatAMovingCircleMeets) {
    const LineShape wall(kHalf, {At(0, 0), At(10, 0)}, false);
    RayCastResult hit;
    const RayCast down(At(5, 3), At(0, -5), kHalf);
    wall.TestCircleRay(down, hit);
    EXPECT_TRUE(hit.Success);
    EXPECT_FALSE(hit.Overlapping);
    // The circle starts 3 above the line and stops when the two radii of 0.5 touch, after 2.
    EXPECT_EQ(hit.distance, 2);
    EXPECT_EQ(hit.normal, At(0, 1));

    RayCastResult overlap;
    // At 0.8 the circle is already within the summed radii of 1, so GetPoint gives the place it is
    // pushed out to.
    const RayCast close(At(5, 0.8), At(0, -5), kHalf);
    wall.TestCircleRay(close, overlap);
    EXPECT_TRUE(overlap.Overlapping);
    ExpectNear(overlap.GetPoint(close), 5, 1);

    // Inside a closed line the way out leads through the nearest edge.
    RayCastResult out;
    // All four edges are 5 away from the middle. The expected way out is through the closing edge
    // along y = 0, and by the radius of 0.5 beyond it.
    const RayCast inside(At(5, 5), FVector(), kHalf);
    LineShape(FixedNumber(), Square(), true).TestCircleRay(inside, out);
    ExpectNear(out.GetPoint(inside), 5, -0.5);
}

// The body is in the world on the same layer as the obstacles, so a move must leave the body
// itself out of its search. Move sets the position first, which makes each call independent of the
// one before.
class MoveTest : public testing::Test {
  protected:
    void Add(Shape& shape) {
        shape.layerMask = kWall;
        world.AddShape(shape);
    }
    CircleShape::MoveResult Move(FVector from, FVector way) {
        body.Position = from;
        return body.Move(way, kWall);
    }
    PhysicsWorld world;
    CircleShape body{FVector(), kHalf};
    MoveTest() { Add(body); }
};

TEST_F(MoveTest, StopsShortOfWhatItMeetsAndSlidesOnce) {
    LineShape wall(kHalf, {At(0, 0), At(10, 0)}, false);
    Add(wall);
    EXPECT_FALSE(Move(At(5, 2), At(1, 0)).collided);
    EXPECT_EQ(body.Position, At(6, 2));

    EXPECT_TRUE(Move(At(5, 2), At(3, -3)).collided);
    // In whole units this is just under 8 and about 1.007: the full 3 sideways, while the fall
    // ends a little above the contact height of 1.
    EXPECT_EQ(body.Position, FVector::FromRaw(524287, 65999));
}

TEST_F(MoveTest, StopsBeforeACircle) {
    CircleShape pillar(At(5, 0), At(1));
    Add(pillar);
    EXPECT_TRUE(Move(FVector(), At(10, 0)).collided);
    // Contact would be at 5 - 1 - 0.5 = 3.5; the body keeps a gap of about 0.01.
    ExpectNear(body.Position, 3.49, 0);
    // A circle that stands in the obstacle is pushed out even when it does not move.
    EXPECT_TRUE(Move(At(4, 0), FVector()).collided);
    ExpectNear(body.Position, 3.49, 0);
}

TEST_F(MoveTest, LeavesACircleInWhoseMiddleItStands) {
    CircleShape other(At(5, 0), kHalf);
    Add(other);
    // With both centres in one place there is no direction to push in, so the step itself must be
    // carried out in full.
    Move(At(5, 0), At(0, -0.3));
    ExpectNear(body.Position, 5, -0.3);
}

TEST_F(MoveTest, OnlyItsLayersStandInTheWay) {
    CircleShape pit(At(5, 0), At(1));
    world.AddShape(pit);
    // The mask is set after the shape was added and still counts, as the tests below find the pit
    // by it.
    pit.layerMask = PhysicsUtils::FallCollisionMask;
    EXPECT_FALSE(Move(FVector(), At(10, 0)).collided);
    EXPECT_TRUE(world.TestCircle(At(5, 0), kHalf, PhysicsUtils::FallCollisionMask));
    EXPECT_FALSE(world.TestCircle(At(5, 0), kHalf, PhysicsUtils::WalkCollisionMask));
}

TEST_F(MoveTest, OfEqualsTheOneAddedLaterIsHit) {
    // The circles mirror each other across the ray and are met at the same distance, so only a
    // rule for ties can pick one.
    CircleShape first(At(5, 1), At(1)), second(At(5, -1), At(1));
    Add(first);
    Add(second);
    const RayCast ray(FVector(), At(10, 0), kHalf);
    RayCastResult result;
    // The ray starts where the body stands, so the body is passed along to be ignored; otherwise
    // it would be the first thing met.
    ASSERT_TRUE(world.TestCircleRay(ray, result, kWall, &body));
    EXPECT_LT(result.normal.rawY, 0) << "towards the second circle";
}

TEST(PhysicsWorld, RefusesAWallWithoutPoints) {
    WorldLayoutLayerTemplate layer;
    layer.lines.emplace_back(PhysicsLineTemplate());
    WorldLayoutTemplate layout;
    layout.layers.emplace_back(layer);
    EXPECT_THROW(PhysicsWorld().AddFromConfig(layout), ArgumentError);
}

// The hash was worked out by other means than this code.
TEST_F(MoveTest, GivesTheSameBitsWithEveryCompiler) {
    Numbers numbers;
    const auto point = [&] {
        // x is drawn in a statement of its own because C++ does not fix the order in which
        // arguments are evaluated. Two draws in one call could swap between compilers and change
        // the hash.
        const int x = numbers.Around(2000);
        return FVector::FromTwoDecimal(x, numbers.Around(2000));
    };
    // The world is given the shapes themselves, so they are held by pointer and keep their
    // addresses while the vector grows.
    std::vector<std::unique_ptr<Shape>> walls;
    for (int i = 0; i < 20; ++i) {
        if (i % 3 == 0) {
            const FVector position = point();
            const FixedNumber radius = FixedNumber::FromTwoDecimal(numbers.Next(200));
            walls.push_back(std::make_unique<CircleShape>(position, radius));
        } else {
            const FixedNumber radius = FixedNumber::FromTwoDecimal(numbers.Next(100));
            // Lines get 1 to 5 points, so a line of a single point is covered too.
            std::vector<FVector> points(i % 5 + 1);
            for (FVector& at : points) at = point();
            walls.push_back(std::make_unique<LineShape>(radius, points, i % 2 == 0));
        }
        Add(*walls.back());
    }

    Bits bits;
    for (int i = 0; i < 4000; ++i) {
        const int x = numbers.Around(1 << 17);
        const FVector way = FVector::FromRaw(x, numbers.Around(1 << 17));
        // Every fourth move passes false, so both settings of the last argument enter the hash.
        const auto moved = body.GetMovePosition(body.Position, way, kWall, i % 4 != 0);
        bits.Add(moved.position.rawX);
        bits.Add(moved.position.rawY);
        bits.Add(moved.collided);
        bits.Add(world.TestCircle(way * 8, kHalf, kWall));
        // Each move starts where the last one ended; a body that leaves the box around the walls
        // starts again from the origin.
        body.Position = AABound(FVector(), FixedNumber::FromInt(20)).Contains(moved.position)
                            ? moved.position
                            : FVector();
    }
    EXPECT_EQ(bits.Hash(), 0x66843f202dcd109au);
}

TEST(PhysicsUtils, GiveEveryTeamBitsOfItsOwn) {
    // The two masks differ in one bit, 326 - 322 = 4: something that stops walking but not shots.
    EXPECT_EQ(PhysicsUtils::WalkCollisionMask, 326);
    EXPECT_EQ(PhysicsUtils::ShootObstaclesMask, 322);
    int bodies = 0, areas = 0;
    for (int team = 1; team <= PhysicsUtils::MaxTeams; ++team) {
        const int body = PhysicsUtils::GetTeamEntityMask(team);
        const int area = PhysicsUtils::GetTeamAreaMask(team);
        // Compares with the bits gathered from all earlier teams, so any overlap between two teams
        // shows up at the later one.
        EXPECT_EQ((bodies | areas) & (body | area), 0) << team;
        EXPECT_EQ(PhysicsUtils::InvertedTeamEntityMask(body) & body, 0) << team;
        bodies |= body;
        areas |= area;
    }
    for (int team : {-1, 0, 6}) EXPECT_EQ(PhysicsUtils::GetTeamEntityMask(team), 0) << team;
}

}  // namespace
}  // namespace grindle
