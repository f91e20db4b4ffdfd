/*
 * Pins down the conventions of the rotation helpers with tables of known turns, and the exact end
 * values of the approach helpers. Angles are written in degrees, with z as forward and y as up.
 * Turned directions are compared by distance, since rounding makes equality too strict; results
 * that must land on a target are compared exactly.
 */
#include "engine/math/rotation.h"

#include <gtest/gtest.h>

#include "engine/math/approach.h"

#include <glm/geometric.hpp>

namespace grindle {
namespace {

TEST(Rotation, TurnsAsWritten) {
    // Two angles show the order: {90, 90, 0} turns about x first, up becoming (0, 0, 1), and then
    // about y, which makes it (1, 0, 0).
    const struct {
        glm::vec3 degrees;
        glm::vec3 forward;
        glm::vec3 up;
    } cases[] = {
        {{0, 90, 0}, {1, 0, 0}, {0, 1, 0}},  {{90, 0, 0}, {0, -1, 0}, {0, 0, 1}},
        {{0, 0, 90}, {0, 0, 1}, {-1, 0, 0}}, {{90, 90, 0}, {0, -1, 0}, {1, 0, 0}},
        {{0, 90, 90}, {1, 0, 0}, {0, 0, 1}},
    };
    for (const auto& test : cases) {
        const glm::quat rotation = FromEuler(test.degrees);
        EXPECT_LT(glm::distance(rotation * glm::vec3(0, 0, 1), test.forward), 1e-5f);
        EXPECT_LT(glm::distance(rotation * glm::vec3(0, 1, 0), test.up), 1e-5f);
    }
}

TEST(Rotation, ReadsBackWhatWasWritten) {
    // The first angle is read back within a quarter turn of level, so 100 becomes 80 with the
    // other two at 180. At 90, y and z turn about the same axis: z is read as 0 and y takes up
    // both, 20 - 30 giving 350.
    const std::pair<glm::vec3, glm::vec3> cases[] = {
        {{10, 20, 30}, {10, 20, 30}}, {{-10, 200, -30}, {350, 200, 330}},
        {{0, 360, 0}, {0, 0, 0}},     {{100, 0, 0}, {80, 180, 180}},
        {{90, 20, 30}, {90, 350, 0}}, {{-90, 20, 30}, {270, 50, 0}},
    };
    for (const auto& [written, read] : cases) {
        EXPECT_LT(glm::distance(ToEuler(FromEuler(written)), read), 0.01f)
            << written.x << " " << written.y << " " << written.z;
    }
    // Angles of the second argument shift by whole turns to lie nearest the first: 350 becomes
    // -10, next to 10.
    EXPECT_EQ(ShortestWay({10, 350, 0}, {350, 10, 720}), glm::vec3(-10, 370, 0));
}

TEST(Rotation, LooksAndTurnsBetweenDirections) {
    // Straight up, straight down and almost down leave no clear sideways direction, and opposite
    // pairs have no single axis to turn about.
    const glm::vec3 directions[] = {{0, 0, 1},  {1, 0, 0}, {0, 1, 0},     {0, -1, 0},
                                    {0, 0, -1}, {3, 4, 5}, {0, -2, 1e-8f}};
    for (const glm::vec3 to : directions) {
        const glm::vec3 unit = glm::normalize(to);
        const glm::quat look = LookRotation(to);
        EXPECT_LT(glm::distance(look * glm::vec3(0, 0, 1), unit), 1e-5f) << to.x << to.y << to.z;
        EXPECT_GE((look * glm::vec3(0, 1, 0)).y, -1e-5f) << to.x << to.y << to.z;
        for (const glm::vec3 from : directions) {
            EXPECT_LT(glm::distance(FromTo(from, to) * glm::normalize(from), unit), 1e-3f);
        }
    }
    EXPECT_EQ(LookRotation({0, 0, 0}), glm::quat(1, 0, 0, 0));

    const glm::quat quarter = FromEuler({0, 90, 0});
    const glm::quat step = RotateTowards({1, 0, 0, 0}, quarter, 30);
    EXPECT_NEAR(ToEuler(step).y, 30, 0.01f);
    // 60 degrees remain, so a step of 61 must give the target itself.
    EXPECT_EQ(RotateTowards(step, quarter, 61), quarter);
    EXPECT_EQ(RotateTowards(quarter, quarter, 1), quarter);
}

TEST(Approach, EndsExactlyAtItsEnd) {
    EXPECT_EQ(MoveTowards(1, 5, 3), 4);
    EXPECT_EQ(MoveTowards(4, 5, 3), 5);
    EXPECT_EQ(MoveTowards(1, -5, 3), -2);
    EXPECT_EQ(MoveTowards(glm::vec2(0, 0), glm::vec2(3, 4), 2.5f), glm::vec2(1.5f, 2));
    EXPECT_EQ(MoveTowards(glm::vec3(1), glm::vec3(1), 0), glm::vec3(1));
    EXPECT_EQ(InverseLerp(2, 4, 3), 0.5f);
    EXPECT_EQ(InverseLerp(4, 2, 5), 0);
    EXPECT_EQ(InverseLerp(2, 2, 9), 0);
}

}  // namespace
}  // namespace grindle
