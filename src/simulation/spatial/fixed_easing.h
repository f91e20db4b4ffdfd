#pragma once

#include "config/gameplay/enums.h"
#include "foundation/math/fixed_number.h"

namespace grindle {

// The value of a movement that starts at start and changes by change over duration. Times beyond it
// go on along the curve.
using EasingFunction = FixedNumber (*)(FixedNumber start, FixedNumber change, FixedNumber duration,
                                       FixedNumber elapsed);

struct FixedEasing {
    // The curve of a type; null for a type that configuration made up.
    static EasingFunction GetEaseFunc(EasingType type);
    // The curve of a type; the straight one for a type that configuration made up.
    static EasingFunction GetEaseFuncWithDefault(EasingType type);
    // A value on the curve of a type; zero for a type that configuration made up.
    static FixedNumber Ease(EasingType type, FixedNumber start, FixedNumber change,
                            FixedNumber duration, FixedNumber elapsed);
};

}  // namespace grindle
