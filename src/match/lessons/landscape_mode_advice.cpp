/*
 * Lets the advice stand for a few seconds on a narrow screen, and otherwise destroys its object at
 * once.
 */
#include "match/lessons/landscape_mode_advice.h"

#include <algorithm>

#include "engine/frame/engine.h"

namespace grindle {

int LandscapeModeAdvice::ShownCount = 0;

// A device that knows no dpi has a coarse screen.
bool LandscapeModeAdvice::ShouldShow(float widthInPixels, float dpi) {
    constexpr int kMostTimes = 4;
    // 640 pixels at 320 dpi are 2 inches, narrow enough; at a dpi of 0 they count as 6.4.
    return widthInPixels / std::max(100.0f, dpi) < MaxScreenWidthInches && ShownCount < kMostTimes;
}

void LandscapeModeAdvice::OnStart() {
    const Screen& screen = GetEngine().stage.screen;
    if (!ShouldShow(static_cast<float>(screen.size.x), screen.dpi)) return Object().Destroy();
    ++ShownCount;
    Object().DestroyAfter(ShowSeconds);
}

}  // namespace grindle
