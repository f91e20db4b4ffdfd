#pragma once

#include <cstdint>
#include <string>

namespace grindle {

// Numbers as menus show them: with separators between groups of digits, in the form that the
// translation "number" gives them.
std::string AddCommasToInt(int64_t number);

// Fractions are written without decimals, but for two kinds: numbers between 0 and 1 always have
// one, and those with a fraction worth showing have as many as asked for and no separators.
std::string AddCommasToFloat(float number, int numDecimals = 0);

}  // namespace grindle
