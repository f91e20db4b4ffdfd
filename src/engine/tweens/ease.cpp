/*
 * Maps the part of a tween's time that has passed to the part of its way. Each family is written
 * only in its slow-start form, and Shaped derives the other two by mirroring. Eased handles the
 * ends and the special eases, then finds family and form by arithmetic on the enum. The order of
 * Ease from InSine on therefore has to match kFamilies and Form.
 */
#include "engine/tweens/ease.h"

#include <cmath>
#include <iterator>
#include <numbers>

namespace grindle {

namespace {

constexpr double kPi = std::numbers::pi;
// How far a back ease swings beyond its start: a tenth of the way.
constexpr double kOvershoot = 1.70158;

double Sine(double t) {
    return 1 - std::cos(t * kPi / 2);
}
template <int Power>
double PowerOf(double t) {
    return std::pow(t, Power);
}
double Expo(double t) {
    // Without the case for 0 the curve would start at 2^-10, about 0.001. Halfway it is at 2^-5,
    // or 1/32.
    return t <= 0 ? 0 : std::pow(2, 10 * (t - 1));
}
// Needs t within -1 and 1, or the root is of a negative number.
double Circ(double t) {
    return 1 - std::sqrt(1 - t * t);
}
// Swings around 0 with growing width and ends at 1. At t = 0 it is not quite 0, which Eased covers
// by answering the ends itself.
double Elastic(double t) {
    return -std::pow(2, 10 * (t - 1)) * std::sin((t - 1.075) * 2 * kPi / 0.3);
}
// Dips to about -0.1 near t = 0.42, then rises to 1.
double Back(double t) {
    return t * t * ((kOvershoot + 1) * t - kOvershoot);
}
double Bounce(double t) {
    // A bounce, read backwards: a ball that falls from 1 and bounces three times.
    double fall = 1 - t;
    double peak = 0;
    if (fall < 1 / 2.75) {
    } else if (fall < 2 / 2.75) {
        // Measures from the middle of the arc. At fall = 1 / 2.75 this leaves -0.5 / 2.75, so
        // 7.5625 * fall * fall is 0.25, and with the peak 1: the arcs meet there.
        fall -= 1.5 / 2.75;
        peak = 0.75;
    } else if (fall < 2.5 / 2.75) {
        fall -= 2.25 / 2.75;
        peak = 0.9375;
    } else {
        fall -= 2.625 / 2.75;
        peak = 0.984375;
    }
    return 1 - (7.5625 * fall * fall + peak);
}

// The slow-start form of each family, in the order of their eases from InSine on.
using Family = double (*)(double);
constexpr Family kFamilies[] = {Sine, PowerOf<2>, PowerOf<3>, PowerOf<4>, PowerOf<5>,
                                Expo, Circ,       Elastic,    Back,       Bounce};
enum Form { In, Out, InOut };

// With the square, Out at 0.5 gives 1 - 0.25 = 0.75. InOut squeezes the curve into the first half
// and its mirror into the second: 0.25 gives 0.125, and 0.75 gives 0.875.
double Shaped(Family family, Form form, double t) {
    switch (form) {
        case In:
            return family(t);
        case Out:
            return 1 - family(1 - t);
        default:
            return t < 0.5 ? family(2 * t) / 2 : 1 - family(2 - 2 * t) / 2;
    }
}

// Goes to 1, back to 0 and to 1 again, a third of the time each: at 0.5 the swing is 1.5 and the
// result 0.5.
double Flash(double t) {
    const double swing = 3 * t;
    return swing < 1 ? swing : swing < 2 ? 2 - swing : swing - 2;
}

}  // namespace

double Eased(Ease ease, double part) {
    if (part >= 1) return 1;
    // Jump is let through, since it is at its end from the very start.
    if (part <= 0 && ease != Ease::Jump) return 0;
    switch (ease) {
        case Ease::Unset:
            return Eased(Ease::OutQuad, part);
        case Ease::Flash:
            return Flash(part);
        case Ease::InFlash:
            return Flash(Shaped(PowerOf<2>, In, part));
        case Ease::OutFlash:
            return Flash(Shaped(PowerOf<2>, Out, part));
        case Ease::InOutFlash:
            return Flash(Shaped(PowerOf<2>, InOut, part));
        case Ease::Jump:
            return 1;
        default:
            break;
    }
    // Three forms to a family: index 7 is family 2 with form 1, so PowerOf<3> as Out.
    const int index = static_cast<int>(ease) - static_cast<int>(Ease::InSine);
    const int family = index / 3;
    // The index itself is tested for being negative, because -1 / 3 is 0 and would pass for the
    // first family.
    if (index < 0 || family >= static_cast<int>(std::size(kFamilies))) return part;  // linear
    return Shaped(kFamilies[family], static_cast<Form>(index % 3), part);
}

}  // namespace grindle
