#include "foundation/math/fixed_math.h"

#include <bit>

#include "foundation/core/errors.h"

namespace grindle {
namespace {

// The table's value between two entries; position has 16 fraction bits.
int64_t LookUp(const int32_t* table, int64_t position) {
    const int64_t last = FixedMath::LookUpTableSize;
    const int64_t from = FixedMath::Min(position >> 16, last);
    const int64_t to = FixedMath::Min(FixedMath::Ceiling(position) >> 16, last);
    return FixedMath::Lerp(table[from], table[to], position & 0xFC00);
}

// The square root as the match protocol defines it: so many steps from this start.
int64_t SqrtInSteps(int64_t raw) {
    const int steps = raw <= 6553600 ? 8 : raw <= 65536000 ? 12 : 16;
    int64_t root = (raw + FixedNumber::RawOne) >> 1;
    const auto dividend = static_cast<int64_t>(static_cast<uint64_t>(raw) << 16);
    for (int i = 0; i < steps; ++i) {
        // Beyond the range of the type the dividend wraps and the steps may reach zero.
        if (root == 0) throw Error("Overflow");
        root = (dividend / root + root) >> 1;
    }
    if (root < 0) throw Error("Overflow");
    return root;
}

// Rounded down, for squares below 2^52. Starts from the nearest power of two, at most 6% off.
uint64_t ExactRoot(uint64_t square) {
    const int half = std::bit_width(square) / 2;
    uint64_t root = ((square >> half) + (uint64_t{1} << half)) >> 1;
    for (int i = 0; i < 3; ++i) root = (square / root + root) >> 1;
    return root * root > square ? root - 1 : root;
}

}  // namespace

FixedNumber FixedMath::Round(FixedNumber value) {
    const int64_t fraction = value.RawValue & FixedNumber::DecimalBits;
    const int64_t floor = Floor(value.RawValue);
    const bool isOdd = floor & FixedNumber::RawOne;
    const bool up = fraction > FixedNumber::RawHalf || (fraction == FixedNumber::RawHalf && isOdd);
    return FixedNumber(up ? floor + FixedNumber::RawOne : floor);
}

int64_t FixedMath::Sqrt(int64_t raw) {
    if (raw < 0) throw Error("Input Error");
    if (raw == 0) return 0;
    // At the lengths of an arena these steps end at the exact root, which takes fewer divisions to
    // find, unless they swing between two numbers at the end.
    if (raw >= 4 && raw < int64_t{1} << 36) {
        const uint64_t square = static_cast<uint64_t>(raw) << 16;
        const uint64_t root = ExactRoot(square);
        if ((root + 1) * (root + 1) != square + 1) return static_cast<int64_t>(root);
    }
    return SqrtInSteps(raw);
}

int64_t FixedMath::Sin(int64_t raw) {
    const int64_t turn = Abs(raw) % RawPIx2;
    const int64_t half = turn <= RawPI ? turn : turn - RawPI;
    int64_t position = ((half << 16) / RawPIover2) << 10;
    constexpr int64_t kQuarter = int64_t{LookUpTableSize} << 16;
    if (position >= kQuarter) position = 2 * kQuarter - position;
    const int64_t sine = LookUp(FixedNumLut::SinLut, position);
    return (turn > RawPI) == (raw < 0) ? sine : -sine;
}

FixedNumber FixedMath::Asin(FixedNumber value) {
    const int64_t sine = LookUp(FixedNumLut::AsinLut, Abs(value.RawValue) << 10);
    return FixedNumber(value < 0 ? -sine : sine);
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
    // In one step where the loop of single turns would be long; the result is the same.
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
