#pragma once

#include <glm/vec4.hpp>
#include <optional>

#include "engine/window/screen.h"
#include "foundation/core/live.h"

namespace grindle {

// What notches, round corners and system bars leave of the screen, as insets: left, bottom, right
// and top. No device that we run on reports any, so they are 0 unless somebody tries them out.
class SafeRegions : public Live {
  public:
    std::optional<glm::vec4> DebugModeSafeRegionInsetsOverride;

    // The insets as parts of the screen.
    glm::vec4 ViewportInsets() const {
        return DebugModeSafeRegionInsetsOverride.value_or(glm::vec4(0));
    }
    // The insets in pixels, of which a canvas may have several in a unit.
    glm::vec4 PixelInsets(const Screen& screen) const {
        return ViewportInsets() * glm::vec4(screen.size, screen.size);
    }
};

}  // namespace grindle
