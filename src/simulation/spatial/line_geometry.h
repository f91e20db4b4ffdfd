#pragma once

#include "foundation/math/fvector.h"

namespace grindle {

// The foot of the perpendicular from a point to the line through two others.
FVector ClosestPointOnLine(FVector from, FVector to, FVector point);
// Whether a point lies within a radius of the segment between two others.
bool CapsuleTest(FVector from, FVector to, FixedNumber radius, FVector point);

}  // namespace grindle
