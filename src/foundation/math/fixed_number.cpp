/*
 * Conversions between fixed-point numbers and floating point or text. Halves and smaller steps
 * than 1/65536 are not rounded on the way in but cut toward zero.
 */
#include "foundation/math/fixed_number.h"

#include <charconv>
#include <cmath>

namespace grindle {

FixedNumber FixedNumber::FromUnreliable(double v) {
    const double raw = v * 65536.0;
    if (std::isnan(raw)) return Zero;
    // A double holds 2^63 exactly but not 2^63 - 1, hence the comparison with >=.
    if (raw >= 9223372036854775808.0) return MaxValue;
    if (raw < -9223372036854775808.0) return MinValue;
    return FixedNumber(static_cast<int64_t>(raw));
}

std::string FixedNumber::ToString() const {
    char text[32];
    const auto end = std::to_chars(text, text + sizeof text, FloatValue()).ptr;
    return std::string(text, end);
}

}  // namespace grindle
