#pragma once

#include <cstdint>

#include "foundation/math/fixed_number.h"

namespace grindle {

// Functions on fixed-point numbers. Like the numbers themselves they give the same bits everywhere:
// roots take integer steps, and angles come from tables.
struct FixedMath {
    static constexpr FixedNumber PI{205887};
    static constexpr FixedNumber PIx2{411774};
    static constexpr FixedNumber PIover2{102943};
    static constexpr FixedNumber DegreeToRadian{1143};
    static constexpr FixedNumber RadianToDegree{3754943};

    // Abs leaves the smallest number as it is, because it has no positive counterpart.
    static constexpr FixedNumber Abs(FixedNumber value) { return value < 0 ? -value : value; }
    static constexpr FixedNumber Floor(FixedNumber value) {
        return FixedNumber(value.RawValue & FixedNumber::IntergerBits);
    }
    static constexpr FixedNumber Ceiling(FixedNumber value) {
        return value.RawValue & FixedNumber::DecimalBits ? Floor(value) + 1 : value;
    }
    // Round takes an exact half to the even number.
    static FixedNumber Round(FixedNumber value);
    static int RoundToInt(FixedNumber value) { return Round(value).IntValue(); }

    static constexpr FixedNumber Min(FixedNumber a, FixedNumber b) { return a < b ? a : b; }
    static constexpr FixedNumber Max(FixedNumber a, FixedNumber b) { return a > b ? a : b; }
    // Clamp takes the minimum when the two limits are the wrong way round.
    static constexpr FixedNumber Clamp(FixedNumber value, FixedNumber min, FixedNumber max) {
        return value < min ? min : value > max ? max : value;
    }
    static constexpr FixedNumber Clamp01(FixedNumber value) {
        return Clamp(value, FixedNumber::Zero, FixedNumber::One);
    }

    static constexpr FixedNumber Lerp(FixedNumber a, FixedNumber b, FixedNumber lerp) {
        return a + (b - a) * Clamp01(lerp);
    }
    static constexpr FixedNumber InverseLerp(FixedNumber a, FixedNumber b, FixedNumber value) {
        return a == b ? FixedNumber::Zero : Clamp01((value - a) / (b - a));
    }

    // Sqrt throws "Input Error" for a negative number.
    static FixedNumber Sqrt(FixedNumber value);

    // Angles in radians, unless the name says degrees.
    static FixedNumber Sin(FixedNumber angle);
    static FixedNumber Cos(FixedNumber angle) { return Sin(angle + PIover2); }
    static FixedNumber Tan(FixedNumber angle) { return Sin(angle) / Cos(angle); }
    // Asin counts numbers beyond 1 as 1.
    static FixedNumber Asin(FixedNumber value);
    static FixedNumber Acos(FixedNumber value) { return PIover2 - Asin(value); }
    static FixedNumber Atan(FixedNumber value);
    // Atan2 gives the angle of the point (x, y), up to 0.005 off.
    static FixedNumber Atan2(FixedNumber y, FixedNumber x);

    // WrapAngle brings an angle into [0, maxAngle], both ends included.
    static FixedNumber WrapAngle(FixedNumber angle, FixedNumber maxAngle);
    static FixedNumber WrapAngleDegrees(FixedNumber angle) {
        return WrapAngle(angle, FixedNumber::FromInt(360));
    }
    static FixedNumber WrapAngleRadians(FixedNumber angle) { return WrapAngle(angle, PIx2); }
    // The shorter way to turn, folded once only.
    static FixedNumber GetAngleDifferenceAndDirectionDegrees(FixedNumber desired,
                                                             FixedNumber current);
};

struct FixedNumLut {
    static constexpr int Size = 1024;
    static const int32_t SinLut[Size + 1];   // over a quarter turn
    static const int32_t AsinLut[Size + 1];  // from 0 to 1
};

}  // namespace grindle
