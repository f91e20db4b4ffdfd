#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace grindle {

// Milliseconds since 1970 as "2017-05-01T12:00:00"; parts of a second are left out.
std::string FormatJsonTime(int64_t milliseconds);
// Reads such a date, also with a "Z" at the end. Nothing for other texts.
std::optional<int64_t> ParseJsonTime(std::string_view text);

}  // namespace grindle
