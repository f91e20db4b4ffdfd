#pragma once

#include <cstdint>

#include "foundation/math/fixed_number.h"

namespace grindle {

// Functions on fixed-point numbers. Like the numbers themselves they give the same bits everywhere:
// roots take a fixed number of integer steps, and angles come from tables.
struct FixedMath {
    static constexpr int LookUpTableSize = 1024;
    static constexpr int64_t RawPI = 205887;
    static constexpr int64_t RawPIx2 = 411774;
    static constexpr int64_t RawPIover2 = 102943;
    static constexpr int64_t RawDegreeToRadian = 1143;
    static constexpr int64_t RawRadianToDegree = 3754943;
    static constexpr FixedNumber PI{RawPI};
    static constexpr FixedNumber PIx2{RawPIx2};
    static constexpr FixedNumber PIover2{RawPIover2};
    static constexpr FixedNumber DegreeToRadian{RawDegreeToRadian};
    static constexpr FixedNumber RadianToDegree{RawRadianToDegree};

    static constexpr int64_t Abs(int64_t raw) {
        return raw < 0 ? static_cast<int64_t>(0 - static_cast<uint64_t>(raw)) : raw;
    }
    static constexpr FixedNumber Abs(FixedNumber value) { return FixedNumber(Abs(value.RawValue)); }
    static constexpr int64_t Floor(int64_t raw) { return raw & FixedNumber::IntergerBits; }
    static constexpr FixedNumber Floor(FixedNumber value) {
        return FixedNumber(Floor(value.RawValue));
    }
    static constexpr int64_t Ceiling(int64_t raw) {
        return raw & FixedNumber::DecimalBits ? Floor(raw) + FixedNumber::RawOne : raw;
    }
    static constexpr FixedNumber Ceiling(FixedNumber value) {
        return FixedNumber(Ceiling(value.RawValue));
    }
    // An exact half goes to the even number.
    static FixedNumber Round(FixedNumber value);
    static int RoundToInt(FixedNumber value) { return Round(value).IntValue(); }

    template <class T>
    static constexpr T Min(T a, T b) {
        return a < b ? a : b;
    }
    template <class T>
    static constexpr T Max(T a, T b) {
        return a > b ? a : b;
    }
    // The minimum wins when the two are the wrong way round.
    template <class T>
    static constexpr T Clamp(T value, T min, T max) {
        return value < min ? min : value > max ? max : value;
    }
    static constexpr FixedNumber Clamp01(FixedNumber value) {
        return Clamp(value, FixedNumber::Zero, FixedNumber::One);
    }

    static constexpr int64_t Lerp(int64_t a, int64_t b, int64_t lerp) {
        return a + FixedNumber::Multiply(b - a, Clamp<int64_t>(lerp, 0, FixedNumber::RawOne));
    }
    static constexpr FixedNumber Lerp(FixedNumber a, FixedNumber b, FixedNumber lerp) {
        return a + (b - a) * Clamp01(lerp);
    }
    static constexpr FixedNumber InverseLerp(FixedNumber a, FixedNumber b, FixedNumber value) {
        return a == b ? FixedNumber::Zero : Clamp01((value - a) / (b - a));
    }

    // Throws "Input Error" for a negative number.
    static int64_t Sqrt(int64_t raw);
    static FixedNumber Sqrt(FixedNumber value) { return FixedNumber(Sqrt(value.RawValue)); }

    // Angles in radians, unless the name says degrees.
    static int64_t Sin(int64_t raw);
    static FixedNumber Sin(FixedNumber angle) { return FixedNumber(Sin(angle.RawValue)); }
    static FixedNumber Cos(FixedNumber angle) { return Sin(angle + PIover2); }
    static FixedNumber Tan(FixedNumber angle) { return Sin(angle) / Cos(angle); }
    static FixedNumber Asin(FixedNumber value);
    static FixedNumber Acos(FixedNumber value) { return PIover2 - Asin(value); }
    static FixedNumber Atan(FixedNumber value);
    static FixedNumber Atan2(FixedNumber y, FixedNumber x);

    // Into [0, maxAngle], both ends included.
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
    static const int32_t SinLut[FixedMath::LookUpTableSize + 1];
    static const int32_t AsinLut[FixedMath::LookUpTableSize + 1];
};

}  // namespace grindle
