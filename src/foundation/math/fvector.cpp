/*
 * The vector operations that need roots, angles or text. Headings and mathematical angles meet in
 * ToHeading, which serves both directions: GetAngleRadians wraps its result into one turn, while
 * FromDegrees hands it straight to Cos and Sin.
 */
#include "foundation/math/fvector.h"

#include <cstdio>

namespace grindle {
namespace {

// A mathematical angle as a heading, before wrapping.
FixedNumber ToHeading(FixedNumber radians) {
    // Swapping the two kinds of angle is the same formula both ways. Heading 0 gives two and a
    // half pi, which points to +y; a quarter turn gives two pi, which points to +x.
    return (FixedMath::PIx2 - radians) + FixedMath::PIover2;
}

// Both products are taken before the shift, so this is not FixedMath::Lerp.
FixedNumber LerpUnshifted(FixedNumber a, FixedNumber b, FixedNumber lerp) {
    const auto t = static_cast<uint64_t>(lerp.RawValue);
    const uint64_t change =
        static_cast<uint64_t>(b.RawValue) * t - static_cast<uint64_t>(a.RawValue) * t;
    // The cast to signed comes before the shift so that a falling change keeps its sign: from 1 to
    // 0 at one half, -2147483648 >> 16 is -32768, and the result is 0.5.
    return a + FixedNumber(static_cast<int64_t>(change) >> 16);
}

}  // namespace

FVector FVector::MoveTowards(FVector from, FVector target, FixedNumber maxDistance) {
    // Very short ways have a squared length that cuts to 0; without this line they would jump to
    // the target even with no distance allowed.
    if (maxDistance == 0) return from;
    const FVector way = target - from;
    const FixedNumber length = way.Magnitude();
    if (length <= maxDistance || length == 0) return target;
    // From (0, 0) toward (3, 4) by 2, the length is 5 and the step about (1.2, 1.6).
    return from + way / length * maxDistance;
}

FVector FVector::LerpUnclamped(FVector a, FVector b, FixedNumber lerp) {
    return FVector(LerpUnshifted(a.X(), b.X(), lerp), LerpUnshifted(a.Y(), b.Y(), lerp));
}

FixedNumber FVector::GetAngleRadians() const {
    const FVector unit = Normalized();
    return FixedMath::WrapAngleRadians(ToHeading(FixedMath::Atan2(unit.Y(), unit.X())));
}

FixedNumber FVector::GetAngle(FVector other) const {
    // Rounding can carry the product slightly past -1 or 1, so it is clamped before Acos.
    const FixedNumber dot = Normalized().Dot(other.Normalized());
    return FixedMath::Acos(FixedMath::Clamp(dot, FixedNumber::NegativeOne, FixedNumber::One)) *
           FixedMath::RadianToDegree;
}

FVector FVector::FromDegrees(FixedNumber heading) {
    const FixedNumber angle = ToHeading(heading * FixedMath::DegreeToRadian);
    return FVector(FixedMath::Cos(angle), FixedMath::Sin(angle));
}

FVector FVector::RotateDegrees(FVector direction, FixedNumber degrees) {
    const FixedNumber angle = degrees * FixedMath::DegreeToRadian;
    const FixedNumber c = FixedMath::Cos(angle);
    const FixedNumber s = FixedMath::Sin(angle);
    // Positive degrees turn counter-clockwise: (1, 0) by 90 becomes about (0, 1).
    return FVector(direction.X() * c - direction.Y() * s, direction.Y() * c + direction.X() * s);
}

FVector FVector::Reflect(FVector direction, FVector normal) {
    // For (1, -1) and normal (0, 1) the dot product is -1, so (0, 2) is added, giving (1, 1).
    return normal * (FixedNumber::FromInt(-2) * direction.Dot(normal)) + direction;
}

int FVector::GetHashCode() const {
    const auto x = static_cast<uint32_t>(X().GetHashCode());
    const auto y = static_cast<uint32_t>(Y().GetHashCode());
    // Multiplying only the x part makes the order of the coordinates count.
    return static_cast<int>(((x ^ 84696351u) * 16777619u) ^ y);
}

std::string FVector::ToString() const {
    char text[64];
    std::snprintf(text, sizeof text, "(%.2f, %.2f)", X().DoubleValue(), Y().DoubleValue());
    return text;
}

}  // namespace grindle
