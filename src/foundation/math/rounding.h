#pragma once

#include <algorithm>
#include <cmath>
#include <limits>

namespace grindle {

// The nearest whole number, of two equally near ones the even one. What does not fit becomes the
// largest that does, and not-a-number becomes 0.
inline int RoundToInt(double value) {
    if (std::isnan(value)) return 0;
    using Limits = std::numeric_limits<int>;
    return static_cast<int>(
        std::clamp<double>(std::nearbyint(value), Limits::min(), Limits::max()));
}

}  // namespace grindle
