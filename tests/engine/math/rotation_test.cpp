#include "engine/math/rotation.h"

#include <gtest/gtest.h>

#include <glm/geometric.hpp>

namespace grindle {
namespace {

TEST(Rotation, TurnsAsWritten) {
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
    const std::pair<glm::vec3, glm::vec3> cases[] = {
        {{10, 20, 30}, {10, 20, 30}}, {{-10, 200, -30}, {350, 200, 330}},
        {{0, 360, 0}, {0, 0, 0}},     {{100, 0, 0}, {80, 180, 180}},
        {{90, 20, 30}, {90, 350, 0}}, {{-90, 20, 30}, {270, 50, 0}},
    };
    for (const auto& [written, read] : cases) {
        EXPECT_LT(glm::distance(ToEuler(FromEuler(written)), read), 0.01f)
            << written.x << " " << written.y << " " << written.z;
    }
    EXPECT_EQ(ShortestWay({10, 350, 0}, {350, 10, 720}), glm::vec3(-10, 370, 0));
}

}  // namespace
}  // namespace grindle
