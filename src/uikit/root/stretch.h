#pragma once

#include "engine/ui/ui_rect.h"
#include "uikit/root/screen_config.h"

namespace grindle {

// Stretches an element over its whole parent, but for what is left free at the edges.
inline void StretchToParent(UiRect& rect, glm::vec2 offsetMin, glm::vec2 offsetMax) {
    rect.SetAnchors({0, 0}, {1, 1});
    rect.SetOffsets(offsetMin, offsetMax);
}
inline void StretchToParent(UiRect& rect, glm::vec2 padding = {0, 0}) {
    StretchToParent(rect, padding, -padding);
}
inline void StretchToParent(UiRect& rect, const RectOffset& free) {
    StretchToParent(rect, {free.left, free.bottom}, {-free.right, -free.top});
}

}  // namespace grindle
