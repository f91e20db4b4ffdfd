#pragma once

#include <chrono>

#include "foundation/text/qz_lang.h"

namespace grindle {

// A stretch of time by its two largest units: "1d 2h", "2h 5m", "3m 20s". Where it is negative the
// fallback stands, if there is one; without seconds, what is left of the last minute is "0m".
CharArray& WriteLoc(CharArray& target, std::chrono::milliseconds time, Fallback fallback = {},
                    bool cutoffSeconds = false);
std::string CreateFriendlyTimeSpanString(std::chrono::milliseconds time, Fallback fallback = {},
                                         bool cutoffSeconds = false);

}  // namespace grindle
