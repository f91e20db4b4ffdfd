#pragma once

#include <algorithm>
#include <chrono>
#include <cstdint>
#include <limits>

namespace grindle {

// A moment as records and servers hold it: milliseconds since the start of 1970, of no particular
// time zone.
using DateTime = std::chrono::sys_time<std::chrono::milliseconds>;

constexpr DateTime UnixMsToDateTime(int64_t milliseconds) {
    return DateTime(std::chrono::milliseconds(milliseconds));
}
// Whether a number is a moment after 1970 that a calendar has. Damaged data may hold anything.
constexpr bool IsUnixMs(int64_t milliseconds) {
    constexpr DateTime kYear10000 = std::chrono::sys_days(std::chrono::year(10000) / 1 / 1);
    return milliseconds >= 0 && milliseconds < kYear10000.time_since_epoch().count();
}
constexpr int64_t DateTimeToUnixMs(DateTime time) {
    return time.time_since_epoch().count();
}
// The seconds since 1970, or the nearest number that 32 bits can hold.
constexpr int32_t DateTimeToUnixSecs(DateTime time) {
    using Limits = std::numeric_limits<int32_t>;
    return static_cast<int32_t>(std::clamp<int64_t>(
        time.time_since_epoch() / std::chrono::seconds(1), Limits::min(), Limits::max()));
}

}  // namespace grindle
