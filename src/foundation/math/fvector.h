#pragma once

#include <string>

#include "foundation/math/fixed_math.h"

namespace grindle {

// The 2D vector of the simulation. Squared lengths add both full squares and shift once; they hold
// for lengths below about 46,000. Headings start at +y and grow clockwise; Rotate and Atan2 follow
// the mathematical convention, counter-clockwise from +x.
struct FVector {
    int64_t rawX = 0;
    int64_t rawY = 0;

    constexpr FVector() = default;
    constexpr FVector(FixedNumber x, FixedNumber y) : rawX(x.RawValue), rawY(y.RawValue) {}
    static constexpr FVector FromRaw(int64_t x, int64_t y) {
        return FVector(FixedNumber(x), FixedNumber(y));
    }
    static constexpr FVector FromWhole(int x, int y) {
        return FVector(FixedNumber::FromInt(x), FixedNumber::FromInt(y));
    }
    static constexpr FVector FromTwoDecimal(int x, int y) {
        return FVector(FixedNumber::FromTwoDecimal(x), FixedNumber::FromTwoDecimal(y));
    }
    // Floating-point coordinates are for what lies outside the simulation.
    static FVector FromUnreliable(float x, float y) {
        return FVector(FixedNumber::FromUnreliable(x), FixedNumber::FromUnreliable(y));
    }

    constexpr FixedNumber X() const { return FixedNumber(rawX); }
    constexpr FixedNumber Y() const { return FixedNumber(rawY); }

    constexpr bool HasMagnitude() const { return rawX != 0 || rawY != 0; }
    constexpr FixedNumber SqrMagnitude() const {
        const auto square = [](int64_t v) {
            return static_cast<uint64_t>(v) * static_cast<uint64_t>(v);
        };
        return FixedNumber(static_cast<int64_t>(square(rawX) + square(rawY)) >> 16);
    }
    FixedNumber Magnitude() const {
        const FixedNumber square = SqrMagnitude();
        return square == 0 || square == FixedNumber::One ? square : FixedMath::Sqrt(square);
    }
    constexpr FixedNumber ManhattanMagnitude() const {
        return FixedMath::Abs(X()) + FixedMath::Abs(Y());
    }
    FixedNumber GetDistance(FVector other) const {
        return FixedMath::Sqrt((*this - other).SqrMagnitude());
    }
    // InRange compares squares; the boundary counts as in range.
    constexpr bool InRange(FVector other, FixedNumber range) const {
        return (other - *this).SqrMagnitude() <= range * range;
    }

    // The normalized vector is slightly shorter than 1, because the division cuts; zero stays zero.
    FVector Normalized() const { return NormalizedBy(Magnitude()); }
    constexpr FVector NormalizedBy(FixedNumber magnitude) const {
        return magnitude > 0 ? FVector(X() / magnitude, Y() / magnitude) : FVector();
    }

    friend constexpr bool operator==(FVector a, FVector b) = default;
    friend constexpr FVector operator+(FVector a, FVector b) {
        return FVector(a.X() + b.X(), a.Y() + b.Y());
    }
    friend constexpr FVector operator-(FVector a, FVector b) {
        return FVector(a.X() - b.X(), a.Y() - b.Y());
    }
    constexpr FVector operator-() const { return FVector(-X(), -Y()); }
    friend constexpr FVector operator*(FVector v, FixedNumber s) {
        return FVector(v.X() * s, v.Y() * s);
    }
    friend constexpr FVector operator*(FixedNumber s, FVector v) { return v * s; }
    friend constexpr FVector operator*(FVector v, int n) { return v * FixedNumber::FromInt(n); }
    friend constexpr FVector operator/(FVector v, FixedNumber s) {
        return FVector(v.X() / s, v.Y() / s);
    }
    constexpr FVector& operator+=(FVector v) { return *this = *this + v; }
    constexpr FVector& operator-=(FVector v) { return *this = *this - v; }

    constexpr FixedNumber Dot(FVector other) const { return X() * other.X() + Y() * other.Y(); }
    constexpr FixedNumber Cross(FVector other) const { return X() * other.Y() - Y() * other.X(); }
    // The cross vector is the perpendicular (y, -x).
    constexpr FVector GetCross() const { return FVector(Y(), -X()); }

    static FVector MoveTowards(FVector from, FVector target, FixedNumber maxDistance);
    static FVector Lerp(FVector a, FVector b, FixedNumber lerp) {
        return LerpUnclamped(a, b, FixedMath::Clamp01(lerp));
    }
    static FVector LerpUnclamped(FVector a, FVector b, FixedNumber lerp);
    static constexpr FVector Min(FVector a, FVector b) {
        return FVector(FixedMath::Min(a.X(), b.X()), FixedMath::Min(a.Y(), b.Y()));
    }
    static constexpr FVector Max(FVector a, FVector b) {
        return FVector(FixedMath::Max(a.X(), b.X()), FixedMath::Max(a.Y(), b.Y()));
    }

    // The heading, from 0 to a full turn, both ends included.
    FixedNumber GetAngleRadians() const;
    FixedNumber GetAngleDegrees() const { return GetAngleRadians() * FixedMath::RadianToDegree; }
    // The angle between two directions, 0 to 180 degrees.
    FixedNumber GetAngle(FVector other) const;
    static FVector FromDegrees(FixedNumber heading);
    static FVector RotateDegrees(FVector direction, FixedNumber degrees);
    // A direction mirrored at the line whose normal, of length 1, is given.
    static FVector Reflect(FVector direction, FVector normal);

    int GetHashCode() const;
    std::string ToString() const;
};

}  // namespace grindle
