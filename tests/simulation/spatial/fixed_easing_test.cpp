/*
 * Checks the easing curves in fixed point against exact values, then the odd inputs: no duration
 * and a type that does not exist. Equality without a tolerance works because the expected numbers
 * are binary fractions that the fixed-point format holds exactly, such as 0.009765625, which is
 * 10/1024.
 */
#include "simulation/spatial/fixed_easing.h"

#include <gtest/gtest.h>

namespace grindle {
namespace {

constexpr FixedNumber Int(int n) {
    return FixedNumber::FromInt(n);
}

TEST(FixedEasing, FollowsTheCurves) {
    // The values from 0 to 10 in two seconds, every half second.
    struct {
        EasingType type;
        double at[5];
    } const cases[] = {
        {EasingType::Linear, {0, 2.5, 5, 7.5, 10}},
        {EasingType::InQuad, {0, 0.625, 2.5, 5.625, 10}},
        {EasingType::OutQuad, {0, 4.375, 7.5, 9.375, 10}},
        {EasingType::InOutQuad, {0, 1.25, 5, 8.75, 10}},
        {EasingType::InQuint, {0, 0.009765625, 0.3125, 2.373046875, 10}},
        {EasingType::OutQuint, {0, 7.626953125, 9.6875, 9.990234375, 10}},
        {EasingType::InOutQuint, {0, 0.15625, 5, 9.84375, 10}},
    };
    for (const auto& [type, at] : cases) {
        for (int i = 0; i < 5; ++i) {
            // Halving the index gives 0, 0.5, 1, 1.5 and 2 seconds, which match the five columns.
            const FixedNumber time = Int(i) / 2;
            EXPECT_EQ(FixedEasing::Ease(type, Int(0), Int(10), Int(2), time).DoubleValue(), at[i])
                << static_cast<int>(type) << " after " << time.ToString();
        }
        EXPECT_EQ(FixedEasing::Ease(type, Int(3), Int(10), Int(0), Int(1)), 3) << "no duration";
    }
    // Each product cuts on its own.
    EXPECT_EQ(FixedEasing::Ease(EasingType::InQuad, Int(0), Int(1), Int(3), Int(1)).RawValue, 7281);
}

TEST(FixedEasing, AnUnknownTypeIsLinearAtBest) {
    const auto unknown = static_cast<EasingType>(7);
    EXPECT_EQ(FixedEasing::GetEaseFunc(unknown), nullptr);
    EXPECT_EQ(FixedEasing::GetEaseFuncWithDefault(unknown),
              FixedEasing::GetEaseFunc(EasingType::Linear));
    // Ease does not fall back to the linear curve as GetEaseFuncWithDefault does: it gives 0, not
    // even the start value of 1.
    EXPECT_EQ(FixedEasing::Ease(unknown, Int(1), Int(1), Int(1), Int(1)), 0);
}

}  // namespace
}  // namespace grindle
