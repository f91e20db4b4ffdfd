/*
 * Checks which points SpiralSearch offers to its predicate, in what order, and what it returns
 * when a point is accepted or none is.
 */
#include "simulation/spatial/spiral_search.h"

#include <gtest/gtest.h>

namespace grindle {
namespace {

TEST(SpiralSearch, AsksSquareAfterSquare) {
    const FixedNumber one = FixedNumber::One;
    std::string asked;
    const auto refuse = [&](FVector point) {
        asked +=
            std::to_string(point.X().IntValue()) + "," + std::to_string(point.Y().IntValue()) + " ";
        return false;
    };
    EXPECT_FALSE(SpiralSearch(FVector(), one, one, refuse));
    EXPECT_EQ(asked, "0,1 1,1 1,0 1,-1 0,-1 -1,-1 -1,0 ");

    const auto isFar = [](FVector point) { return point.Magnitude() > 2; };
    // (-1,2) lies about 2.24 from the start, past the limit of 2, while the first square's corners
    // reach only 1.41.
    EXPECT_EQ(SpiralSearch(FVector(), one, one * 5, isFar), FVector::FromWhole(-1, 2));
    EXPECT_FALSE(SpiralSearch(FVector(), FixedNumber(), one, isFar)) << "a step of nothing ends";
}

}  // namespace
}  // namespace grindle
