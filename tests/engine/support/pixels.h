#pragma once

#include <string>

#include "engine/render/picture/image.h"

namespace grindle {

// What a pixel shows, y upwards: "red", "green", "blue", "dark" or "mixed".
inline std::string ColourAt(const Image& image, int x, int y) {
    const Colour32 c = image.At(x, image.height - 1 - y);
    if (c.r > 150 && c.r > 2 * c.g && c.r > 2 * c.b) return "red";
    if (c.g > 150 && c.g > 2 * c.r && c.g > 2 * c.b) return "green";
    if (c.b > 150 && c.b > 2 * c.r && c.b > 2 * c.g) return "blue";
    return c.r + c.g + c.b < 60 ? "dark" : "mixed";
}

}  // namespace grindle
