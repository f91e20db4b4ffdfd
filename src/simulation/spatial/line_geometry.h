#pragma once

#include "foundation/math/fvector.h"

namespace grindle {

// The foot of the perpendicular from a point to the line through two others.
FVector ClosestPointOnLine(FVector from, FVector to, FVector point);
// Whether the point lies within the radius of the segment.
bool CapsuleTest(FVector from, FVector to, FixedNumber radius, FVector point);

}  // namespace grindle
