/*
 * Checks the nearest point on an endless line and the test for a point in a capsule, where a
 * distance equal to the radius still counts as inside.
 */
#include "simulation/spatial/line_geometry.h"

#include <gtest/gtest.h>

namespace grindle {
namespace {

constexpr FVector At(int x, int y) {
    return FVector::FromWhole(x, y);
}

TEST(LineGeometry, FindsTheNearestPointOfALine) {
    EXPECT_EQ(ClosestPointOnLine(At(0, 0), At(2, 0), At(1, 1)), At(1, 0));
    EXPECT_EQ(ClosestPointOnLine(At(0, 0), At(2, 0), At(9, 1)), At(9, 0)) << "it has no ends";
    EXPECT_EQ(ClosestPointOnLine(At(5, 5), At(5, 5), At(1, 1)), At(1, 1)) << "nor a direction";
}

TEST(LineGeometry, CapsulesHaveRoundEnds) {
    struct {
        const char* what;
        FVector point;
        bool isInside;
    } const cases[] = {
        {"at the radius", At(5, 2), true},
        {"beside the middle", At(5, 3), false},
        {"beyond an end", At(12, 0), true},
        {"in the corner of its box", At(12, 2), false},
    };
    // The corner point (12, 2) is 2 off the end in both directions: 4 + 4 = 8 exceeds the squared
    // radius of 4.
    for (const auto& known : cases) {
        EXPECT_EQ(CapsuleTest(At(0, 0), At(10, 0), FixedNumber::Two, known.point), known.isInside)
            << known.what;
    }
}

}  // namespace
}  // namespace grindle
