#pragma once

#include "foundation/math/fvector.h"

namespace grindle {

// An axis-aligned box: the cheap test before every exact one.
struct AABound {
    FixedNumber left, right, top, bottom;  // top is +y

    constexpr AABound() = default;
    constexpr AABound(FixedNumber l, FixedNumber r, FixedNumber t, FixedNumber b)
        : left(l), right(r), top(t), bottom(b) {}
    constexpr AABound(FVector point, FixedNumber radius) : AABound(point, point, radius) {}
    constexpr AABound(FVector a, FVector b, FixedNumber radius)
        : left(FixedMath::Min(a.X(), b.X()) - radius),
          right(FixedMath::Max(a.X(), b.X()) + radius),
          top(FixedMath::Max(a.Y(), b.Y()) + radius),
          bottom(FixedMath::Min(a.Y(), b.Y()) - radius) {}

    static constexpr AABound Everywhere() {
        return AABound(FixedNumber::MinValue, FixedNumber::MaxValue, FixedNumber::MaxValue,
                       FixedNumber::MinValue);
    }

    // Edges included.
    constexpr bool Contains(FVector point) const { return ContainsCircle(point, FixedNumber()); }
    // Whether the point lies in the box grown by the radius; the corners stay square.
    constexpr bool ContainsCircle(FVector point, FixedNumber radius) const {
        return left - radius <= point.X() && point.X() <= right + radius &&
               bottom - radius <= point.Y() && point.Y() <= top + radius;
    }
    // Edges excluded: boxes that only touch do not intersect. Every query asks this of every shape,
    // so it is one branch and not four.
    constexpr bool Intersects(const AABound& other) const {
        return (other.left < right) & (left < other.right) & (other.bottom < top) &
               (bottom < other.top);
    }
};

}  // namespace grindle
