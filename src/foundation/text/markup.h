#pragma once

#include <string>
#include <string_view>

namespace grindle {

// A text that somebody has written, to be shown as it is within a text with markup.
std::string EscapeMarkup(std::string_view text);

}  // namespace grindle
