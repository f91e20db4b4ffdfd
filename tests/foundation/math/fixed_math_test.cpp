/*
 * Pins the exact raw bits of the fixed-point numbers, the maths functions and the vectors, where
 * raw 65536 is one. Tables of known results come first, then the lookup tables are compared with
 * the standard library and the square root with a plain version of its steps. The last test runs
 * generated values through many of the functions and compares a single hash. Rounding errors
 * belong to the expected results, so a more exact function would fail here too.
 */
#include "foundation/math/fixed_math.h"

#include <gtest/gtest.h>

#include <cmath>

#include "foundation/core/errors.h"
#include "foundation/math/fvector.h"
#include "support/bits.h"

namespace grindle {
namespace {

using FN = FixedNumber;
// Takes the stored bits as they are, where Int scales by 65536: Raw(98304) is 1.5 and Raw(65536)
// equals Int(1).
constexpr FN Raw(int64_t raw) {
    return FN(raw);
}
constexpr FN Int(int n) {
    return FN::FromInt(n);
}

TEST(FixedNumber, WrapsAndCutsByTheRulesOfTheProtocol) {
    // Products wrap in 64 bits before they are shifted down: 65536 squared is 2^32 * 2^32 = 2^64
    // in raw bits, which leaves 0. The shift rounds down, so half of raw -1 is -1, whereas the
    // same quotient is cut to 0. INT64_MIN / -1 is undefined in plain C++, yet that case must give
    // INT64_MIN.
    struct {
        const char* what;
        FN got;
        int64_t raw;
    } const cases[] = {
        {"half squared", FN::Half * FN::Half, FN::RawQuarter},
        {"a product beyond the range wraps", FN::MaxValue * FN::Two, -2},
        {"and may vanish", Int(65536) * Int(65536), 0},
        {"products cut down", FN::Half * Raw(-1), -1},
        {"quotients cut toward zero", Raw(-1) / FN::Two, 0},
        {"a division by zero gives zero", Int(5) / FN::Zero, 0},
        {"whole divisor", FN::One / 3, FN::RawOneThird},
        {"whole dividend", 5 / FN::Zero, 0},
        {"the smallest value by the smallest divisor", FN(INT64_MIN >> 16) / Raw(-1), INT64_MIN},
        {"and its remainder", FN::MinValue % Raw(-1), 0},
        {"negation", -FN::MinValue, INT64_MIN},
        {"hundredths", FN::FromTwoDecimal(-1), -655},
        {"thousandths", FN::FromThreeDecimal(1100), 72089},
        {"doubles cut toward zero", FN::FromUnreliable(-0.00001), 0},
        {"not a number", FN::FromUnreliable(0.0 / 0.0), 0},
    };
    for (const auto& known : cases) EXPECT_EQ(known.got.RawValue, known.raw) << known.what;
    // Both ways cut, so a value may lose a hundredth: 33 * 65536 / 100 gives 21626, and 21626 *
    // 100 / 65536 gives 32.
    EXPECT_EQ(FN::FromTwoDecimal(33).To2DecimalPlaces(), 32);
    // The whole part is rounded down, not toward zero, so -0.5 becomes -1.
    EXPECT_EQ(Raw(-32768).IntValue(), -1);
    EXPECT_EQ(Raw(-1).GetHashCode(), 0);
    EXPECT_EQ(Raw(-98304).ToString(), "-1.5");
}

TEST(FixedMath, GivesTheKnownBits) {
    // Some results differ from the true ones and must stay so: Atan2(1, 1) gives 51743, while
    // Atan(1) gives 51471, close to pi / 4 * 65536. Asin holds its argument at one, so 2 gives a
    // right angle. Round takes halves to the even number, so 1.5 and 2.5 both become 2. Wrapping
    // keeps a full 360 instead of making it 0, hence 720 gives 360 but 725 gives 5.
    struct {
        const char* what;
        FN got;
        int64_t raw;
    } const cases[] = {
        {"sqrt 2", FixedMath::Sqrt(FN::Two), 92681},
        {"sqrt 1000000", FixedMath::Sqrt(Int(1000000)), 65536000},
        {"sqrt of the smallest", FixedMath::Sqrt(Raw(1)), 265},
        {"sqrt raw 2", FixedMath::Sqrt(Raw(2)), 364},
        {"sqrt raw 655", FixedMath::Sqrt(Raw(655)), 6551},
        {"sqrt 3", FixedMath::Sqrt(Raw(196608)), 113511},
        {"sin 1", FixedMath::Sin(FN::One), 55145},
        {"sin -1", FixedMath::Sin(FN::NegativeOne), -55145},
        {"sin pi", FixedMath::Sin(FixedMath::PI), 0},
        {"sin 3/2 pi", FixedMath::Sin(Raw(308830)), -65536},
        {"cos pi", FixedMath::Cos(FixedMath::PI), -65536},
        {"cos 1", FixedMath::Cos(FN::One), 35409},
        {"asin beyond 1", FixedMath::Asin(FN::Two), 102943},
        {"asin half", FixedMath::Asin(FN::Half), 34314},
        {"atan 1", FixedMath::Atan(FN::One), 51471},
        {"atan2 1 1", FixedMath::Atan2(FN::One, FN::One), 51743},
        {"atan2 0 -1", FixedMath::Atan2(FN::Zero, FN::NegativeOne), 205887},
        {"atan2 -1 -1", FixedMath::Atan2(FN::NegativeOne, FN::NegativeOne), -154144},
        {"atan2 1 -1", FixedMath::Atan2(FN::One, FN::NegativeOne), 154143},
        {"round 1.5", FixedMath::Round(Raw(98304)), 131072},
        {"round 2.5", FixedMath::Round(Raw(163840)), 131072},
        {"round -1.5", FixedMath::Round(Raw(-98304)), -131072},
        {"ceiling -0.5", FixedMath::Ceiling(Raw(-32768)), 0},
        {"the minimum wins", FixedMath::Clamp(Int(5), Int(10), Int(0)), 655360},
        {"wrap 360", FixedMath::WrapAngleDegrees(Int(360)), 360 * 65536},
        {"wrap 720", FixedMath::WrapAngleDegrees(Int(720)), 360 * 65536},
        {"wrap 725", FixedMath::WrapAngleDegrees(Int(725)), 5 * 65536},
        {"wrap -90", FixedMath::WrapAngleDegrees(Int(-90)), 270 * 65536},
        {"turn", FixedMath::GetAngleDifferenceAndDirectionDegrees(Int(10), Int(350)), 20 * 65536},
    };
    for (const auto& known : cases) EXPECT_EQ(known.got.RawValue, known.raw) << known.what;
    EXPECT_THROW(FixedMath::Sqrt(Raw(-1)), Error);
}

// No value comes near enough to a whole number for maths libraries to disagree about it.
TEST(FixedMath, TablesHoldTheFunctionsCutToWholeNumbers) {
    // The end is included, so each table has Size + 1 entries. An index means i / 1024 of a right
    // angle in SinLut, but the argument i / 1024 itself in AsinLut. Entry 512 of AsinLut is
    // asin(0.5) * 65536 cut to 34314, the same bits as "asin half" above.
    for (int i = 0; i <= FixedNumLut::Size; ++i) {
        const double x = i / 1024.0;
        EXPECT_EQ(FixedNumLut::SinLut[i], static_cast<int>(std::sin(x * std::acos(0.0)) * 65536));
        EXPECT_EQ(FixedNumLut::AsinLut[i], static_cast<int>(std::asin(x) * 65536));
    }
}

TEST(FVector, GivesTheKnownBits) {
    const FVector v = FVector::FromWhole(3, 4);
    EXPECT_EQ(v.Magnitude(), Int(5));
    // Headings start at +y and turn toward +x, so 90 degrees is about (1, 0). RotateDegrees turns
    // the other way and takes (1, 0) to about (0, 1). The small rests of 71 and 73 where a zero
    // might be expected are part of the known bits.
    struct {
        const char* what;
        FVector got;
        int64_t x, y;
    } const cases[] = {
        {"normalised", v.Normalized(), 39321, 52428},
        {"a zero vector has no direction", FVector().Normalized(), 0, 0},
        {"heading 0", FVector::FromDegrees(Int(0)), 0, 65536},
        {"heading 90", FVector::FromDegrees(Int(90)), 65535, 71},
        {"turned by 90", FVector::RotateDegrees(FVector::FromWhole(1, 0), Int(90)), 73, 65535},
        {"mirrored", FVector::Reflect(FVector::FromWhole(1, -1), FVector::FromWhole(0, 1)), 65536,
         65536},
        {"no step", FVector::MoveTowards(v, FVector(), Int(0)), 196608, 262144},
        {"a step that reaches", FVector::MoveTowards(v, FVector(), Int(5)), 0, 0},
        {"lerp beyond the end", FVector::Lerp(FVector(), v, Int(2)), 196608, 262144},
        {"unclamped", FVector::LerpUnclamped(FVector(), v, Int(2)), 393216, 524288},
    };
    for (const auto& known : cases) {
        EXPECT_EQ(known.got, FVector::FromRaw(known.x, known.y)) << known.what;
    }
    // The distance is exactly 5 and the border counts as in range; one raw unit less puts the
    // point outside.
    EXPECT_TRUE(FVector().InRange(v, Int(5)));
    EXPECT_FALSE(FVector().InRange(v, Raw(5 * 65536 - 1)));
    // Straight up gives an angle just under a full turn, 360 * 65536 = 23592960, and not 0.
    EXPECT_EQ(FVector::FromWhole(0, 1).GetAngleDegrees().RawValue, 23592955);
    EXPECT_EQ(FVector::FromWhole(1, 0).GetAngleDegrees().RawValue, 5898210);
    EXPECT_EQ(FVector::FromWhole(1, 0).GetAngle(FVector::FromWhole(0, 1)).RawValue, 5898210);
}

TEST(FixedMath, RootsAreThoseOfTheProtocolsSteps) {
    // Newton's steps, beginning at the mean of the number and one. Their count is part of the
    // result: 8 up to 100, 12 up to 1000 and 16 above. Raw 1 starts at 32768, goes on to 16385,
    // 8194, 4100, 2057, 1044, 553 and 335, and stops at 265, though the true root is 256.
    const auto inSteps = [](int64_t raw) {
        int64_t root = (raw + 65536) >> 1;
        const int steps = raw <= 6553600 ? 8 : raw <= 65536000 ? 12 : 16;
        for (int i = 0; i < steps; ++i) root = ((raw << 16) / root + root) >> 1;
        return root;
    };
    for (int64_t raw = 1; raw < 200000; ++raw)
        ASSERT_EQ(FixedMath::Sqrt(Raw(raw)), Raw(inSteps(raw))) << raw;
    // Steps of about a thousandth cover the large values without visiting each one. The bound of
    // 2^46 keeps raw << 16 in the reference below 2^62, so it does not overflow.
    for (int64_t raw = 3; raw < int64_t{1} << 46; raw += raw / 1000 + 1) {
        ASSERT_EQ(FixedMath::Sqrt(Raw(raw)), Raw(inSteps(raw))) << raw;
    }
}

// The hash was worked out by other means than this code.
TEST(FixedMath, GivesTheSameBitsWithEveryCompiler) {
    Numbers numbers;
    Bits bits;
    const auto add = [&](FVector v) {
        bits.Add(v.rawX);
        bits.Add(v.rawY);
    };
    for (int i = 0; i < 20000; ++i) {
        // Two statements fix which draw becomes a. Drawn as two arguments of one call, their order
        // would be left to the compiler. The expected hash is tied to this sequence of draws and
        // results, so a change to the loop needs a newly worked out hash.
        const FN a = Raw(numbers.Around(1 << 23));
        const FN b = Raw(numbers.Around(1 << 23));
        const FVector v(a, b);
        bits.Add(FixedMath::Sqrt(FixedMath::Abs(a)).RawValue);
        bits.Add(FixedMath::Sin(a).RawValue);
        bits.Add(FixedMath::Cos(a).RawValue);
        // The shift by 7 brings 1 << 23 down to 65536, which is one, the end of the arcsine's
        // domain.
        bits.Add(FixedMath::Asin(a >> 7).RawValue);
        bits.Add(FixedMath::Atan2(a, b).RawValue);
        add(FVector::RotateDegrees(v, b));
        add(FVector::FromDegrees(a));
        add(v.Normalized());
        bits.Add(v.GetAngleRadians().RawValue);
    }
    EXPECT_EQ(bits.Hash(), 0xb24650976c5d3d6fu);
}

}  // namespace
}  // namespace grindle
