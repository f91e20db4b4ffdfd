/*
 * Adds up real time while a finger or the mouse is down in the corner, and starts anew after
 * reporting a full second.
 */
#include "devtools/console/held_corner.h"

#include <algorithm>

#include "engine/frame/engine.h"

namespace grindle {

bool HeldCorner::Check(const Engine& engine) {
    constexpr float kSecsRequiredToPress = 1;
    const Input& input = engine.input;
    if (input.Touches().empty() && !input.ButtonHeld(0)) {
        secsPressed_ = 0;
        return false;
    }
    const glm::vec2 pointer =
        input.Touches().empty() ? input.MousePosition() : input.Touches()[0].position;
    const glm::vec2 screen = engine.stage.screen.size;
    // Here y grows upwards. With pixels_ at 100 and 320 dpi the side is 160, so on a screen 1080
    // high y must be above 920.
    const float size = std::max(pixels_, engine.stage.screen.dpi / 2);
    if (pointer.x < 0 || pointer.x >= size || pointer.y > screen.y ||
        pointer.y <= screen.y - size) {
        return false;
    }
    secsPressed_ += engine.time.realDelta;
    if (secsPressed_ < kSecsRequiredToPress) return false;
    secsPressed_ = 0;
    return true;
}

}  // namespace grindle
