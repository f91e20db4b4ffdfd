#pragma once

#include <string>
#include <string_view>

namespace grindle {

// Our texts are UTF-8. Limits and hashes that peers and stored data rely on count UTF-16 units.
// Whatever is broken reads as the replacement character, U+FFFD.

// Takes the next character out of a text that is not empty.
char32_t NextCharacter(std::string_view& text);

// The text with everything broken replaced.
std::string ValidUtf8(std::string_view text);

std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view units);

// The longest start of a text that takes up no more UTF-16 units than that, in whole characters.
std::string_view FirstUnits(std::string_view text, size_t units);

}  // namespace grindle
