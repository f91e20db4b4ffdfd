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
        return AABound(-FixedNumber::MaxValue, FixedNumber::MaxValue, FixedNumber::MaxValue,
                       -FixedNumber::MaxValue);
    }

    // Whether a point lies in the box, edges included.
    constexpr bool Contains(FVector point) const { return ContainsCircle(point, FixedNumber()); }
    // Whether the point lies in the box grown by the radius; the corners stay square.
    constexpr bool ContainsCircle(FVector point, FixedNumber radius) const {
        return left - radius <= point.X() && point.X() <= right + radius &&
               bottom - radius <= point.Y() && point.Y() <= top + radius;
    }
    // Whether two boxes overlap. Edges are excluded: boxes that only touch do not intersect.
    constexpr bool Intersects(const AABound& other) const {
        return other.left < right && left < other.right && other.bottom < top && bottom < other.top;
    }
};

// A box at a glance: its sides in whole units, packed into words, so that one subtraction tells
// whether two boxes are apart. Every query asks that of every shape, and passes over most.
class QuickBound {
  public:
    explicit constexpr QuickBound(const AABound& box)
        : ends_(Pack(box.right, box.top, -box.left, -box.bottom)),
          starts_(Pack(box.left, box.bottom, -box.right, -box.top)) {}

    // False only when the boxes do not intersect.
    constexpr bool MayIntersect(const QuickBound& other) const {
        // A side that ends before the other starts takes its guard bit away.
        return (((ends_ | kGuards) - other.starts_) & kGuards) == kGuards;
    }

  private:
    static constexpr uint64_t kGuards = 0x8000800080008000;

    static constexpr uint64_t Pack(FixedNumber a, FixedNumber b, FixedNumber c, FixedNumber d) {
        return Lane(a) << 48 | Lane(b) << 32 | Lane(c) << 16 | Lane(d);
    }
    static constexpr uint64_t Lane(FixedNumber side) {
        constexpr int kRange = 1 << 14;
        const FixedNumber near =
            FixedMath::Clamp(side, FixedNumber::FromInt(-kRange), FixedNumber::FromInt(kRange - 1));
        return static_cast<uint64_t>(near.IntValue() + kRange);
    }

    uint64_t ends_, starts_;
};

}  // namespace grindle
