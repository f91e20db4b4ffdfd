#pragma once

#include "config/gameplay/enums.h"
#include "foundation/math/fixed_number.h"

namespace grindle {

// The value of a movement that starts at start and changes by change over duration. Times beyond it
// go on along the curve.
using EasingFunction = FixedNumber (*)(FixedNumber start, FixedNumber change, FixedNumber duration,
                                       FixedNumber elapsed);

struct FixedEasing {
    // Null for a type that configuration made up.
    static EasingFunction GetEaseFunc(EasingType type);
    // Linear for such a type.
    static EasingFunction GetEaseFuncWithDefault(EasingType type);
    // Zero for such a type.
    static FixedNumber Ease(EasingType type, FixedNumber start, FixedNumber change,
                            FixedNumber duration, FixedNumber elapsed);
};

}  // namespace grindle
