#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace grindle {

// Short forms that designers write into the configuration.

// "a, b,c" as its parts, without the blanks around them; an empty text has none.
std::vector<std::string> SplitByComma(std::string_view text);

// "1.5 - 3" as two numbers; two zeroes when either is missing.
std::pair<float, float> GetFloatRangeFromString(std::string_view text);

}  // namespace grindle
