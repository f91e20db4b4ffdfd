/*
 * Checks that the clock keeps its full speed for a small lag, slows down evenly beyond it, and
 * still creeps on when the lag is large.
 */
#include "match/runtime/frame_pace.h"

#include <gtest/gtest.h>

namespace grindle {
namespace {

TEST(FramePace, LateFramesSlowTheClockDown) {
    // From 0.4 on, each 0.2 of lag takes away 0.25: 0.6 gives 0.75 and 0.8 gives 0.5. At 1.2 that
    // would be 0, but 0.02 is kept.
    const std::pair<float, float> cases[] = {{0, 1},       {0.4f, 1},     {0.6f, 0.75f},
                                             {0.8f, 0.5f}, {1.2f, 0.02f}, {9, 0.02f}};
    for (const auto& [lag, scale] : cases) {
        EXPECT_NEAR(FramePace::ScaleForLag(lag), scale, 1e-5f) << lag;
    }
}

}  // namespace
}  // namespace grindle
