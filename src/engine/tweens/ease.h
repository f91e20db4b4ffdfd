#pragma once

namespace grindle {

// How a tween covers its way: slow at the start (In), at the end (Out) or at both. The numbers are
// those that authored data stores.
enum class Ease {
    Unset = 0,  // the default: OutQuad
    Linear = 1,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InElastic,
    OutElastic,
    InOutElastic,
    InBack,
    OutBack,
    InOutBack,
    InBounce,
    OutBounce,
    InOutBounce,
    Flash,  // there, back and there again
    InFlash,
    OutFlash,
    InOutFlash,
    Jump,       // at the end at once
    Curve = 37  // a curve that comes with the tween
};

// The covered part of the way at a part (0 to 1) of the time. Elastic and back eases leave 0 to 1
// underway; every ease starts at 0 and ends at exactly 1.
double Eased(Ease ease, double part);

}  // namespace grindle
