/*
 * Checks how a point is held inside a rectangle and where the arrow that belongs to it sits and
 * points.
 */
#include "worldview/overlays/screen_edge.h"

#include <gtest/gtest.h>

namespace grindle {
namespace {

TEST(ScreenEdge, ArrowsPointOutOfTheScreen) {
    // Angle 0 points left and angles grow counterclockwise, so 90 is down. The point (-200, -60)
    // is held at (-100, -50), with its arrow in the lower left corner at 45. Points inside or
    // exactly on the limits keep their place and get the bottom middle and 90.
    const Rect limits{{-100, -50}, {100, 50}};
    const struct {
        glm::vec2 seen;
        glm::vec2 held;
        glm::vec2 anchor;
        float angle;
    } cases[] = {
        {{10, 20}, {10, 20}, {0.5f, 0}, 90},    {{100, -50}, {100, -50}, {0.5f, 0}, 90},
        {{-101, 0}, {-100, 0}, {0, 0.5f}, 0},   {{400, 0}, {100, 0}, {1, 0.5f}, 180},
        {{0, -60}, {0, -50}, {0.5f, 0}, 90},    {{0, 60}, {0, 50}, {0.5f, 1}, 270},
        {{-200, -60}, {-100, -50}, {0, 0}, 45}, {{200, -60}, {100, -50}, {1, 0}, 135},
        {{-200, 60}, {-100, 50}, {0, 1}, -45},  {{200, 60}, {100, 50}, {1, 1}, 225},
    };
    for (const auto& each : cases) {
        const EdgePlace place = HoldInside(each.seen, limits);
        EXPECT_EQ(place.position, each.held);
        EXPECT_EQ(place.isInside, each.seen == each.held);
        EXPECT_EQ(place.arrowAnchor, each.anchor) << each.seen.x << " " << each.seen.y;
        EXPECT_EQ(place.arrowAngle, each.angle) << each.seen.x << " " << each.seen.y;
    }
}

}  // namespace
}  // namespace grindle
