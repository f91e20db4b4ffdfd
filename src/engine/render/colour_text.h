#pragma once

#include <string>
#include <string_view>

#include "engine/render/colour.h"

namespace grindle {

// Colours as the configuration writes them: "FF8800", or "80FF8800" with the opacity in front. An
// empty text is clear, one that is no colour magenta, so that it is noticed.
Colour GetColorFromHexString(std::string_view text);
// The same, but a text that is no colour is clear, too.
Colour GetColor32FromHexString(std::string_view text);
std::string GetHexFromColor(Colour colour);  // without the opacity

}  // namespace grindle
