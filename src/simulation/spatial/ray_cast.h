#pragma once

#include "simulation/spatial/bound.h"

namespace grindle {

// A circle that moves: where it starts and how far it goes. Radius 0 is a thin ray.
class RayCast {
  public:
    RayCast(FVector start, FVector way, FixedNumber circleRadius)
        : origin(start),
          vector(way),
          radius(circleRadius),
          direction(way.NormalizedBy(way.Magnitude())),
          distance(way.Magnitude()),
          // Slightly grown, so that what is only touched is asked too.
          bound(start, start + way, circleRadius + FixedNumber(5)) {}
    // Takes direction and distance as they are: neither normalised nor made positive.
    RayCast(FVector start, FVector way, FixedNumber length, FixedNumber circleRadius)
        : origin(start),
          vector(way * length),
          radius(circleRadius),
          direction(way),
          distance(length),
          bound(start, start + vector, circleRadius) {}

    FVector GetPoint(FixedNumber at) const { return origin + direction * at; }

    FVector origin;
    FVector vector;
    FixedNumber radius;
    FVector direction;
    FixedNumber distance;
    AABound bound;
};

// What a moving circle meets first. An obstacle that it overlaps at the start beats everything it
// would hit on its way; of several overlaps the deepest counts, of several hits the nearest, and
// among equals the one that was found first.
struct RayCastResult {
    bool Success = false;
    bool Overlapping = false;
    FixedNumber distance;  // along the ray, or how deep the overlap is
    FVector normal;        // for an overlap the way into the obstacle; for a hit the shape's choice

    // Where the circle touches, or stands once it is pushed out.
    FVector GetPoint(const RayCast& ray) const {
        return Overlapping ? ray.origin - normal * distance : ray.GetPoint(distance);
    }

    bool CanSetHit(FixedNumber newDistance) const {
        return !Success || (!Overlapping && distance > newDistance);
    }
    void SetHit(FixedNumber newDistance, FVector newNormal) {
        Success = true;
        distance = newDistance;
        normal = newNormal;
    }
    bool CanSetOverlapping(FixedNumber depth) const { return !Overlapping || distance < depth; }
    void SetOverlapping(FixedNumber depth, FVector newNormal) {
        Overlapping = true;
        SetHit(depth, newNormal);
    }
};

}  // namespace grindle
