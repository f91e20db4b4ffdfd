#pragma once

#include <fstream>
#include <iterator>

#include "engine/render/text/font.h"

namespace grindle {

// The game's own font; tests run in the project's folder.
inline const Font& TestFont() {
    static const Font font([] {
        std::ifstream file("content/fonts/Lato-Black.ttf", std::ios::binary);
        return std::vector<uint8_t>(std::istreambuf_iterator<char>(file), {});
    }());
    return font;
}

}  // namespace grindle
