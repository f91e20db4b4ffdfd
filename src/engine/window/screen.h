#pragma once

#include <glm/vec2.hpp>

namespace grindle {

// What the program draws on, as far as game logic may ask. Without a window it is what its owner
// says it is.
struct Screen {
    glm::ivec2 size{1280, 720};  // in pixels
    float dpi = 96;
};

}  // namespace grindle
