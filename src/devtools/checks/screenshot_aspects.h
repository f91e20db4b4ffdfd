#pragma once

#include <glm/vec2.hpp>
#include <span>
#include <string>
#include <string_view>

namespace grindle {

// A form that screens have, such as 16:9.
struct ScreenshotAspect {
    int width;
    int height;

    std::string Name() const { return std::to_string(width) + ":" + std::to_string(height); }
    // The same form of screen, turned.
    ScreenshotAspect Inverted() const { return {height, width}; }
    // Its size in pixels, with so many on its shorter side.
    glm::ivec2 Size(int shortSide) const {
        return width < height ? glm::ivec2(shortSide, shortSide * height / width)
                              : glm::ivec2(shortSide * width / height, shortSide);
    }
    bool operator==(const ScreenshotAspect&) const = default;
};

// All forms that pictures are taken in, the upright ones first.
std::span<const ScreenshotAspect> ScreenshotAspects();
// A form by its name, or null.
const ScreenshotAspect* FindScreenshotAspect(std::string_view name);

}  // namespace grindle
