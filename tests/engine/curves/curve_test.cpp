/*
 * Evaluates curves at chosen times against values worked out by hand. A single table covers
 * wrapping outside the keys, smooth pieces, steps, two keys at one time, and curves with one key
 * or none.
 */
#include "engine/curves/curve.h"

#include <gtest/gtest.h>

#include <limits>

namespace grindle {
namespace {

TEST(Curve, ShowsItsValueAtAnyTime) {
    // An infinite slope holds a key's value until the next key: steps is still 1 at 0.99 and is 5
    // at 1.
    constexpr float kStep = std::numeric_limits<float>::infinity();
    const Curve line = Curve::Line(1, 10, 3, 20);
    // The line spans 1 to 3. At 3.5 the repeated one reads 1.5, thus 12.5, and the mirrored one
    // reads 2.5, thus 17.5.
    Curve repeated = line, mirrored = line;
    repeated.before = repeated.after = CurveWrap::Repeat;
    mirrored.before = mirrored.after = CurveWrap::Mirror;
    const Curve smooth{{{0, 0}, {1, 1}}};
    const Curve hill{{{0, 0, 0, 2}, {1, 0, -2, 0}}};
    const Curve steps{{{0, 1, 0, kStep}, {1, 5, 0, kStep}, {2, 9}}};
    const Curve jump{{{0, 1}, {1, 1}, {1, 5}, {2, 5}}};
    const struct {
        const Curve& curve;
        float time;
        float value;
    } cases[] = {
        {line, 1, 10},
        {line, 1.5, 12.5},
        {line, 3, 20},
        {line, 0, 10},
        {line, 9, 20},
        {repeated, 3.5, 12.5},
        {repeated, 0.5, 17.5},
        {repeated, 3, 20},
        {mirrored, 3.5, 17.5},
        {mirrored, 5.5, 12.5},
        {mirrored, 0.5, 12.5},
        {mirrored, -1.5, 17.5},
        {smooth, 0.25, 0.15625f},
        {smooth, 0.5, 0.5},
        {hill, 0.5, 0.5},
        {steps, 0.99f, 1},
        {steps, 1, 5},
        {steps, 2, 9},
        {jump, 0.99f, 1},
        {jump, 1, 5},
        {Curve{}, 1, 0},
        {Curve{{{2, 7}}}, 1, 7},
    };
    for (const auto& test : cases) {
        EXPECT_FLOAT_EQ(test.curve.At(test.time), test.value)
            << "case " << &test - cases << " at " << test.time;
    }
}

}  // namespace
}  // namespace grindle
