/*
 * Checks how numbers and places of the match become those of the scene and back.
 */
#include "worldview/views/world_view_utils.h"

#include <gtest/gtest.h>

namespace grindle {
namespace {

TEST(WorldViewUtils, TheGroundIsThePlaneOfTheMatch) {
    const FVector point = FVector::FromUnreliable(3, 4);
    EXPECT_EQ(WorldViewUtils::ToVector3XZ(point), glm::vec3(3, 0, 4));
    // The height of 7 is dropped on the way back.
    EXPECT_EQ(WorldViewUtils::ToVectorXZ({3, 7, 4}), point);
    const glm::vec3 east = WorldViewUtils::ToQuat(FixedNumber::FromInt(90)) * glm::vec3(0, 0, 1);
    EXPECT_NEAR(east.x, 1, 1e-6);
    EXPECT_NEAR(east.z, 0, 1e-6);
}

TEST(WorldViewUtils, HalvesGoToTheEvenNumber) {
    // Both 12.5 and -12.5 go to the even 12, while 1.5 goes up to 2, so simply adding a half would
    // fail here.
    const std::pair<float, int> cases[] = {
        {0.125f, 12}, {0.005f, 0}, {0.015f, 2}, {0.135f, 14}, {-0.125f, -12}};
    for (const auto& [value, rounded] : cases) {
        EXPECT_EQ(WorldViewUtils::FloatToTwoDecimal(value), rounded) << value;
    }
}

}  // namespace
}  // namespace grindle
