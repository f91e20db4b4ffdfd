#pragma once

#include <functional>
#include <optional>

#include "foundation/math/fvector.h"

namespace grindle {

// The first accepted point on growing squares around the start, which is not asked itself. Each
// square is a step larger than the last; its points lie a unit apart.
std::optional<FVector> SpiralSearch(FVector start, FixedNumber step, FixedNumber maxDistance,
                                    const std::function<bool(FVector)>& accept);

}  // namespace grindle
