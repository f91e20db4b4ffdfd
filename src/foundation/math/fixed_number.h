/*
 * Stores a number as a 64-bit count of steps of 1/65536 and does all arithmetic on that count. The
 * operators unwrap RawValue, compute with Multiply, Divide or plain integer steps, and wrap the
 * result again; a whole number beside a FixedNumber goes through FromInt first and then takes the
 * same path. Sums, products and left shifts run on unsigned integers, where overflow is defined,
 * and are cast back. Nothing reports an overflow, so callers must keep their values in range.
 */
#pragma once

#include <compare>
#include <cstdint>
#include <string>

namespace grindle {

// The one number type of the match simulation: 48 bits before the point, 16 behind it. Every
// participant must reach the same bits, so each operation here has an exact rule for wrapping and
// rounding, and no simulation code touches floating point. Mul cuts toward minus infinity, Div
// toward zero, and dividing by zero gives zero: these rules are part of the match protocol.
struct FixedNumber {
    // The number times 65536: 1.5 is stored as 98304.
    int64_t RawValue = 0;

    static constexpr int SHIFT_AMOUNT = 16;
    static constexpr int64_t RawOne = 65536;
    static constexpr int64_t RawHalf = 32768;
    // Cut, not rounded: three times this is 65535, one step short of 1.
    static constexpr int64_t RawOneThird = 21845;
    static constexpr int64_t RawQuarter = 16384;
    static constexpr int64_t RawTwo = 131072;
    static constexpr int64_t RawPI = 205887;
    // Masking with these bits goes down to the next whole number, for negative numbers too: -0.5
    // is raw -32768 and becomes -65536, which is -1.
    static constexpr int64_t IntergerBits = ~int64_t{65535};
    static constexpr int64_t DecimalBits = 65535;

    static const FixedNumber Zero, Quarter, OneThird, Half, One, Two, NegativeOne, MinValue,
        MaxValue;

    constexpr FixedNumber() = default;
    // Takes raw steps, not a whole number: FixedNumber(1) is 1/65536, while FromInt(1) is 1. It is
    // explicit so that an integer cannot slip in as raw steps unnoticed.
    constexpr explicit FixedNumber(int64_t rawValue) : RawValue(rawValue) {}

    static constexpr FixedNumber FromRaw(int64_t raw) { return FixedNumber(raw); }
    static constexpr FixedNumber FromInt(int n) { return FixedNumber(GetRaw(n)); }
    // An int always fits after the shift, but here the upper 16 bits of n are lost, so n must lie
    // within 48 signed bits.
    static constexpr FixedNumber FromWhole(int64_t n) { return FixedNumber(Shifted(n)); }
    static constexpr int64_t GetRaw(int wholeNumber) { return Shifted(wholeNumber); }
    static constexpr FixedNumber FromTwoDecimal(int v) { return FixedNumber(GetTwoDecimalRaw(v)); }
    // The value in hundredths: 150 gives 9830400 / 100 = 98304, which is 1.5. The shift comes
    // before the division to keep the fraction, and the division cuts toward zero, so 33 gives
    // 21626 and not 21627.
    static constexpr int64_t GetTwoDecimalRaw(int v) { return Shifted(v) / 100; }
    static constexpr FixedNumber FromThreeDecimal(int v) {
        return FixedNumber(GetThreeDecimalRaw(v));
    }
    static constexpr int64_t GetThreeDecimalRaw(int v) { return Shifted(v) / 1000; }

    // The shift rounds down, so -0.5 becomes -1 and not 0. Whole parts beyond the range of an int
    // lose their upper bits.
    constexpr int IntValue() const { return static_cast<int>(RawValue >> SHIFT_AMOUNT); }
    // Keeps the lower 32 bits of the raw value, so only numbers from -32768 to just below 32768
    // survive unchanged.
    constexpr int RawInt() const { return static_cast<int>(RawValue); }
    constexpr int To2DecimalPlaces() const { return Scaled(100); }
    constexpr int To3DecimalPlaces() const { return Scaled(1000); }

    // Floating-point numbers are for the outside of the simulation: controls, views and logs.
    static FixedNumber FromUnreliable(double v);
    // A float has 24 significant bits, so larger raw values lose their lowest steps: 16777217
    // comes out as 256, without the last 1/65536.
    static constexpr float RawToFloat(int64_t raw) {
        return static_cast<float>(raw) * (1.0f / 65536.0f);
    }
    constexpr float FloatValue() const { return RawToFloat(RawValue); }
    constexpr double DoubleValue() const { return static_cast<double>(RawValue) / 65536.0; }
    std::string ToString() const;

    // The product carries 32 fraction bits until the shift takes 16 away. It wraps at 64 bits
    // before that, so the true result must stay within about 2^31 in size, far less than a
    // FixedNumber can hold. The shift rounds down: raw -1 times one half is -32768 >> 16 = -1, not
    // 0.
    static constexpr int64_t Multiply(int64_t a, int64_t b) {
        return static_cast<int64_t>(Unsigned(a) * Unsigned(b)) >> SHIFT_AMOUNT;
    }
    // Shifting the dividend first keeps 16 fraction bits in the quotient: 1 / 3 is 4294967296 /
    // 196608 = 21845. The shift wraps for dividends of about 2^31 or more in size.
    static constexpr int64_t Divide(int64_t a, int64_t b) {
        if (b == 0) return 0;
        const int64_t dividend = Shifted(a);
        // The machine cannot divide the smallest value by -1; the wrapped result is its negation.
        return b == -1 ? Negated(dividend) : dividend / b;
    }

    friend constexpr FixedNumber operator+(FixedNumber a, FixedNumber b) {
        return FixedNumber(static_cast<int64_t>(Unsigned(a.RawValue) + Unsigned(b.RawValue)));
    }
    friend constexpr FixedNumber operator-(FixedNumber a, FixedNumber b) {
        return FixedNumber(static_cast<int64_t>(Unsigned(a.RawValue) - Unsigned(b.RawValue)));
    }
    friend constexpr FixedNumber operator*(FixedNumber a, FixedNumber b) {
        return FixedNumber(Multiply(a.RawValue, b.RawValue));
    }
    friend constexpr FixedNumber operator/(FixedNumber a, FixedNumber b) {
        return FixedNumber(Divide(a.RawValue, b.RawValue));
    }
    // The remainder takes the sign of the dividend: -7 % 3 is -1. A raw divisor of -1 always
    // leaves 0, and is answered here because the machine's division would overflow for the
    // smallest value.
    friend constexpr FixedNumber operator%(FixedNumber a, FixedNumber b) {
        return b.RawValue == 0 || b.RawValue == -1 ? FixedNumber()
                                                   : FixedNumber(a.RawValue % b.RawValue);
    }
    constexpr FixedNumber operator-() const { return FixedNumber(Negated(RawValue)); }
    // Shifting by 64 or more is undefined in C++, so only the lowest six bits of k count: a shift
    // by 64 changes nothing.
    friend constexpr FixedNumber operator<<(FixedNumber a, int k) {
        return FixedNumber(static_cast<int64_t>(Unsigned(a.RawValue) << (k & 63)));
    }
    friend constexpr FixedNumber operator>>(FixedNumber a, int k) {
        return FixedNumber(a.RawValue >> (k & 63));
    }

    // A whole number beside a FixedNumber is made one first.
    friend constexpr FixedNumber operator+(FixedNumber a, int n) { return a + FromInt(n); }
    friend constexpr FixedNumber operator+(int n, FixedNumber a) { return FromInt(n) + a; }
    friend constexpr FixedNumber operator-(FixedNumber a, int n) { return a - FromInt(n); }
    friend constexpr FixedNumber operator-(int n, FixedNumber a) { return FromInt(n) - a; }
    friend constexpr FixedNumber operator*(FixedNumber a, int n) { return a * FromInt(n); }
    friend constexpr FixedNumber operator*(int n, FixedNumber a) { return FromInt(n) * a; }
    friend constexpr FixedNumber operator/(FixedNumber a, int n) { return a / FromInt(n); }
    friend constexpr FixedNumber operator/(int n, FixedNumber a) { return FromInt(n) / a; }
    friend constexpr FixedNumber operator%(FixedNumber a, int n) { return a % FromInt(n); }
    friend constexpr FixedNumber operator%(int n, FixedNumber a) { return FromInt(n) % a; }

    constexpr FixedNumber& operator+=(FixedNumber b) { return *this = *this + b; }
    constexpr FixedNumber& operator-=(FixedNumber b) { return *this = *this - b; }
    constexpr FixedNumber& operator*=(FixedNumber b) { return *this = *this * b; }
    constexpr FixedNumber& operator/=(FixedNumber b) { return *this = *this / b; }
    constexpr FixedNumber& operator+=(int n) { return *this = *this + n; }
    constexpr FixedNumber& operator-=(int n) { return *this = *this - n; }
    constexpr FixedNumber& operator*=(int n) { return *this = *this * n; }
    constexpr FixedNumber& operator/=(int n) { return *this = *this / n; }
    constexpr FixedNumber& operator++() { return *this += 1; }
    constexpr FixedNumber& operator--() { return *this -= 1; }

    // All values share one scale, so comparing the raw integers compares the numbers exactly.
    friend constexpr auto operator<=>(FixedNumber a, FixedNumber b) = default;
    friend constexpr bool operator==(FixedNumber a, FixedNumber b) = default;
    friend constexpr auto operator<=>(FixedNumber a, int n) { return a <=> FromInt(n); }
    friend constexpr bool operator==(FixedNumber a, int n) { return a == FromInt(n); }

    // The usual hash of a signed 64-bit number; state hashes are made of it.
    constexpr int GetHashCode() const {
        // Folds the upper half onto the lower. Small negative raw values have an upper half of all
        // ones, so raw -1 and raw 0 both give 0.
        return static_cast<int>(RawValue) ^ static_cast<int>(RawValue >> 32);
    }

  private:
    static constexpr uint64_t Unsigned(int64_t v) { return static_cast<uint64_t>(v); }
    static constexpr int64_t Shifted(int64_t v) {
        return static_cast<int64_t>(Unsigned(v) << SHIFT_AMOUNT);
    }
    static constexpr int64_t Negated(int64_t v) { return static_cast<int64_t>(0 - Unsigned(v)); }
    // Multiplies before the shift so that the decimals survive, then rounds down: raw 21845 times
    // 100 gives 33, but raw -21845 gives -34.
    constexpr int Scaled(int64_t factor) const {
        return static_cast<int>(static_cast<int64_t>(Unsigned(RawValue) * Unsigned(factor)) >>
                                SHIFT_AMOUNT);
    }
};

// The constants are defined out here because the type is still incomplete inside its own body.
inline constexpr FixedNumber FixedNumber::Zero{0};
inline constexpr FixedNumber FixedNumber::Quarter{RawQuarter};
inline constexpr FixedNumber FixedNumber::OneThird{RawOneThird};
inline constexpr FixedNumber FixedNumber::Half{RawHalf};
inline constexpr FixedNumber FixedNumber::One{RawOne};
inline constexpr FixedNumber FixedNumber::Two{RawTwo};
inline constexpr FixedNumber FixedNumber::NegativeOne{-RawOne};
inline constexpr FixedNumber FixedNumber::MinValue{INT64_MIN};
inline constexpr FixedNumber FixedNumber::MaxValue{INT64_MAX};

}  // namespace grindle
