#include "worldview/arena/arena_plan.h"

#include <gtest/gtest.h>

#include <glm/geometric.hpp>

#include "worldview/support/drawn_layout.h"

namespace grindle {
namespace {

// A fence around a floor of ten by ten, with one corner cut off.
WorldLayoutTemplate FencedFloor() {
    WorldLayoutTemplate layout;
    AddLine(layout, PhysicsLayer::ImpassableWall, false,
            {{-500, -500}, {-500, 500}, {500, 500}, {500, -200}, {200, -500}, {-500, -500}});
    return layout;
}

// The pieces of the fence are those in the west, north, east, the cut corner and the south.
TEST(ArenaPlanTest, FencesAreLowWhereCamerasStand) {
    struct Case {
        std::vector<float> views;
        std::string low;
    };
    for (const auto& [views, low] : {Case{{0}, "...LL"}, Case{{180}, ".L..."}, Case{{90}, "L...."},
                                     Case{{0, 180}, ".L.LL"}, Case{{}, "....."}}) {
        std::string found;
        for (const ArenaPlan::Body& piece : PlanOf(FencedFloor(), views).bodies) {
            found += piece.height < 1 ? 'L' : '.';
        }
        EXPECT_EQ(found, low) << testing::PrintToString(views);
    }
}

TEST(ArenaPlanTest, FencesCloseTheirCornersAndTheFloorEndsBelowThem) {
    const ArenaPlan plan = PlanOf(FencedFloor(), {});
    for (size_t i = 0; i < plan.bodies.size(); ++i) {
        const Outline& piece = plan.bodies[i].outline;
        const Outline& next = plan.bodies[(i + 1) % plan.bodies.size()].outline;
        EXPECT_LT(glm::distance(piece[1], next[0]), 1e-4f) << i;
        EXPECT_LT(glm::distance(piece[2], next[3]), 1e-4f) << i;
    }
    const Outline corner = OutlineOf({{4, -5}, {5, -4}});
    EXPECT_TRUE(Intersection(plan.floor, corner).empty());
    EXPECT_EQ(Intersection(plan.floor, OutlineOf({{-1, -1}, {1, 1}})).size(), 4);
}

}  // namespace
}  // namespace grindle
