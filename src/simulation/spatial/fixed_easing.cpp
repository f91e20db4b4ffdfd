#include "simulation/spatial/fixed_easing.h"

#include <array>

namespace grindle {
namespace {

using FN = FixedNumber;

// Every product cuts, so the order of the factors is part of the match protocol.

FN Linear(FN b, FN c, FN d, FN t) {
    return b + c * (t / d);
}

FN InQuad(FN b, FN c, FN d, FN t) {
    const FN u = t / d;
    return b + c * u * u;
}

FN OutQuad(FN b, FN c, FN d, FN t) {
    const FN u = t / d;
    return b + -c * u * (u - 2);
}

FN InOutQuad(FN b, FN c, FN d, FN t) {
    const FN u = t / (d / 2);
    if (u < 1) return b + c / 2 * u * u;
    const FN v = u - 1;
    return b + -c / 2 * ((v - 2) * v - 1);
}

FN InQuint(FN b, FN c, FN d, FN t) {
    const FN u = t / d;
    return b + c * u * u * u * u * u;
}

FN OutQuint(FN b, FN c, FN d, FN t) {
    const FN v = t / d - 1;
    return b + c * (v * v * v * v * v + 1);
}

FN InOutQuint(FN b, FN c, FN d, FN t) {
    const FN u = t / (d / 2);
    if (u < 1) return b + c / 2 * u * u * u * u * u;
    const FN w = u - 2;
    return b + c / 2 * (w * w * w * w * w + 2);
}

// The curves in the order of EasingType.
constexpr std::array<EasingFunction, 7> kCurves = {Linear,  InQuad,   OutQuad,   InOutQuad,
                                                   InQuint, OutQuint, InOutQuint};

}  // namespace

EasingFunction FixedEasing::GetEaseFunc(EasingType type) {
    const auto index = static_cast<size_t>(type);
    return index < kCurves.size() ? kCurves[index] : nullptr;
}

EasingFunction FixedEasing::GetEaseFuncWithDefault(EasingType type) {
    const EasingFunction curve = GetEaseFunc(type);
    return curve ? curve : Linear;
}

FixedNumber FixedEasing::Ease(EasingType type, FixedNumber start, FixedNumber change,
                              FixedNumber duration, FixedNumber elapsed) {
    const EasingFunction curve = GetEaseFunc(type);
    return curve ? curve(start, change, duration, elapsed) : FixedNumber::Zero;
}

}  // namespace grindle
