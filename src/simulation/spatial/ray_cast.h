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
          // The box is slightly grown, so that shapes that are only touched are asked, too.
          bound(start, start + way, circleRadius + FixedNumber(5)) {}
    // Takes direction and distance as they are: neither normalised nor made positive.
    RayCast(FVector start, FVector way, FixedNumber length, FixedNumber circleRadius)
        : origin(start),
          vector(way * length),
          radius(circleRadius),
          bound(start, start + vector, circleRadius),
          measured_(true),
          direction_(way),
          distance_(length) {}

    const FVector origin;
    const FVector vector;
    const FixedNumber radius;
    const AABound bound;

    FVector Direction() const {
        Measure();
        return direction_;
    }
    FixedNumber Distance() const {
        Measure();
        return distance_;
    }
    FVector GetPoint(FixedNumber at) const { return origin + Direction() * at; }

  private:
    // Measures the ray only once something is near: most rays meet nothing, and roots are dear.
    void Measure() const {
        if (measured_) return;
        measured_ = true;
        distance_ = vector.Magnitude();
        direction_ = vector.NormalizedBy(distance_);
    }

    mutable bool measured_ = false;
    mutable FVector direction_;
    mutable FixedNumber distance_;
};

// What a moving circle meets first. An obstacle that it overlaps at the start beats everything it
// would hit on its way; of several overlaps the deepest counts, of several hits the nearest, and
// among equals the one that was found first.
struct RayCastResult {
    bool Success = false;
    bool Overlapping = false;
    FixedNumber distance;  // along the ray, or how deep the overlap is
    FVector normal;        // for an overlap the way into the obstacle; for a hit the shape's choice

    // Where the moving circle touches the shape, or stands once it is pushed out.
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
