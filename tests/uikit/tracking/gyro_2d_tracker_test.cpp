/*
 * Tilts a simulated device and checks how far a card moves from its place, including the limit,
 * the wrap at 180 degrees and the loss of the sensor.
 */
#include "uikit/tracking/gyro_2d_tracker.h"

#include <gtest/gtest.h>

#include "engine/frame/engine.h"
#include "engine/math/rotation.h"

namespace grindle {
namespace {

TEST(Gyro2DTracker, MovesAsTheDeviceIsTilted) {
    Engine engine;
    SceneObject& card = engine.Create("card");
    card.transform.SetPosition({1, 2, 3});
    auto& tracker = card.Add<Gyro2DTracker>();
    tracker.PositionRange = {10, 20};
    // How a device reports that it was turned to the side, and up.
    const auto hold = [&](float sideways, float up) {
        const glm::quat held = FromEuler({90 - up, -sideways, 0}) * LookRotation({0, 0, 1});
        engine.input.attitude = glm::quat(held.w, -held.x, -held.z, -held.y);
        engine.RunFrame(0.1);
        return glm::vec2(card.transform.Position());
    };
    engine.RunFrame(0.1);
    EXPECT_EQ(card.transform.Position(), glm::vec3(1, 2, 3)) << "there is no sensor";
    hold(0, 0);
    tracker.Reset();
    // The numbers fit a full range at 20 degrees: 30 sideways is cut to 10, and 5 up gives 5 / 20
    // of 20, which is 5.
    const glm::vec2 moved = hold(30, 5);
    EXPECT_NEAR(std::abs(moved.x - 1), 10, 0.01) << "no further than its range";
    EXPECT_NEAR(std::abs(moved.y - 2), 5, 0.01);
    hold(179, 0);
    tracker.Reset();
    // From 179 to -179 is a turn of 2 degrees, so 2 / 20 of 10 gives 1; taken as 358 it would hit
    // the limit.
    EXPECT_NEAR(std::abs(hold(-179, 0).x - 1), 1, 0.01) << "the short way round";
    engine.input.attitude = std::nullopt;
    engine.RunFrame(0.1);
    EXPECT_NEAR(std::abs(hold(0, 0).x - 1), 1, 0.01) << "it begins anew from here";
}

}  // namespace
}  // namespace grindle
