#pragma once

#include "engine/render/text/font.h"
#include "foundation/files/write_file_safely.h"

namespace grindle {

// The game's own font; tests run in the project's folder.
inline const Font& TestFont() {
    static const Font font(ReadWholeFile("content/fonts/Lato-Black.ttf").value());
    return font;
}

}  // namespace grindle
