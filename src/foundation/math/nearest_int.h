#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>

namespace grindle {

// The nearest number that an int can hold: for sums with what a damaged save may hold.
constexpr int NearestInt(int64_t value) {
    using Limits = std::numeric_limits<int>;
    return static_cast<int>(std::clamp<int64_t>(value, Limits::min(), Limits::max()));
}

}  // namespace grindle
