#include "foundation/math/fixed_math.h"

#include <bit>

#include "foundation/core/errors.h"

namespace grindle {
namespace {

// A value between two entries of a table; position has 16 fraction bits.
FixedNumber LookUp(const int32_t* table, int64_t position) {
    const int64_t from = table[position >> 16];
    const int64_t to = table[(position + 65535) >> 16];
    return FixedNumber(from + ((to - from) * (position & 65535) >> 16));
}

// The square root as the match protocol defines it: so many steps from this start.
FixedNumber SqrtInSteps(int64_t raw) {
    const int steps = raw <= 6553600 ? 8 : raw <= 65536000 ? 12 : 16;
    int64_t root = (raw + FixedNumber::RawOne) >> 1;
    const auto dividend = static_cast<int64_t>(static_cast<uint64_t>(raw) << 16);
    for (int i = 0; i < steps; ++i) {
        // Beyond the range of the type the dividend wraps and the steps may reach zero.
        if (root == 0) throw Error("Overflow");
        root = (dividend / root + root) >> 1;
    }
    if (root < 0) throw Error("Overflow");
    return FixedNumber(root);
}

// A root, rounded down, for squares below 2^52. It starts at a power of two, at most 6% off.
uint64_t ExactRoot(uint64_t square) {
    const int half = std::bit_width(square) / 2;
    uint64_t root = ((square >> half) + (uint64_t{1} << half)) >> 1;
    for (int i = 0; i < 3; ++i) root = (square / root + root) >> 1;
    return root * root > square ? root - 1 : root;
}

}  // namespace

FixedNumber FixedMath::Round(FixedNumber value) {
    const int64_t fraction = value.RawValue & FixedNumber::DecimalBits;
    const FixedNumber floor = Floor(value);
    const bool isOdd = floor.RawValue & FixedNumber::RawOne;
    const bool up = fraction > FixedNumber::RawHalf || (fraction == FixedNumber::RawHalf && isOdd);
    return up ? floor + 1 : floor;
}

FixedNumber FixedMath::Sqrt(FixedNumber value) {
    const int64_t raw = value.RawValue;
    if (raw < 0) throw Error("Input Error");
    if (raw == 0) return value;
    // At the lengths of an arena the steps end at the exact root, which takes fewer divisions to
    // find, unless they swing between two numbers at the end.
    if (raw >= 4 && raw < int64_t{1} << 36) {
        const uint64_t square = static_cast<uint64_t>(raw) << 16;
        const uint64_t root = ExactRoot(square);
        if ((root + 1) * (root + 1) != square + 1) return FixedNumber(static_cast<int64_t>(root));
    }
    return SqrtInSteps(raw);
}

FixedNumber FixedMath::Sin(FixedNumber angle) {
    constexpr int64_t kQuarter = int64_t{FixedNumLut::Size} << 16;
    const auto turn = static_cast<int64_t>(static_cast<uint64_t>(Abs(angle).RawValue) %
                                           static_cast<uint64_t>(PIx2.RawValue));
    const bool isSecondHalf = turn > PI.RawValue;
    const int64_t half = isSecondHalf ? turn - PI.RawValue : turn;
    const int64_t position = ((half << 16) / PIover2.RawValue) << 10;
    const FixedNumber sine =
        LookUp(FixedNumLut::SinLut, position < kQuarter ? position : 2 * kQuarter - position);
    return isSecondHalf == (angle < 0) ? sine : -sine;
}

FixedNumber FixedMath::Asin(FixedNumber value) {
    const FixedNumber sine = LookUp(FixedNumLut::AsinLut, Clamp01(Abs(value)).RawValue << 10);
    return value < 0 ? -sine : sine;
}

FixedNumber FixedMath::Atan(FixedNumber value) {
    return Asin(value / Sqrt(FixedNumber::One + value * value));
}

FixedNumber FixedMath::Atan2(FixedNumber y, FixedNumber x) {
    if (x == 0) return y > 0 ? PIover2 : y < 0 ? -PIover2 : FixedNumber::Zero;
    constexpr FixedNumber k028{18350};
    const FixedNumber z = y / x;
    if (Abs(z) < FixedNumber::One) {
        const FixedNumber angle = z / (FixedNumber::One + z * k028 * z);
        return x > 0 ? angle : y >= 0 ? angle + PI : angle - PI;
    }
    const FixedNumber angle = PIover2 - z / (z * z + k028);
    return y >= 0 ? angle : angle - PI;
}

FixedNumber FixedMath::WrapAngle(FixedNumber angle, FixedNumber maxAngle) {
    // A long way is wrapped in one step instead of turn by turn; the result is the same.
    if (angle < 0) {
        angle = angle % maxAngle;
        if (angle < 0) angle += maxAngle;
    } else if (angle > maxAngle) {
        angle = angle % maxAngle;
        if (angle == 0) angle = maxAngle;
    }
    return angle;
}

FixedNumber FixedMath::GetAngleDifferenceAndDirectionDegrees(FixedNumber desired,
                                                             FixedNumber current) {
    const FixedNumber difference = desired - current;
    return difference > 180 ? difference - 360 : difference < -180 ? difference + 360 : difference;
}

}  // namespace grindle
