#pragma once

#include <string>
#include <string_view>

namespace grindle {

// A text without the white space at both ends.
std::string_view Trim(std::string_view text);

// The start of a text, in so many UTF-16 units, with a blank for line ends and tabs that follow
// each other.
std::string OneLine(std::string_view text, size_t units);

// A name as it may be shown everywhere: letters, digits and blanks alone. Characters beyond the
// basic plane, such as emoji, count as symbols.
std::string RemoveSymbols(std::string_view text);

}  // namespace grindle
