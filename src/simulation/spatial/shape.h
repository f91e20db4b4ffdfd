#pragma once

#include "simulation/spatial/ray_cast.h"

namespace grindle {

class PhysicsWorld;

// Something that circles can overlap or run into.
class Shape {
  public:
    virtual ~Shape() = default;
    Shape(const Shape&) = delete;
    Shape& operator=(const Shape&) = delete;

    // A point that stands for the whole shape.
    virtual FVector BasePosition() const = 0;
    // The box that the shape never leaves, for what can move the whole plane.
    virtual AABound Territory() const = 0;
    // False when the shape cannot touch anything inside the bound.
    virtual bool Test(const AABound& bound) const = 0;
    // Whether the shape and a circle overlap; touching counts.
    virtual bool TestCircle(FVector position, FixedNumber radius) const = 0;
    // Enters the shape as what the ray meets, if it beats the record.
    virtual void TestCircleRay(const RayCast& ray, RayCastResult& result) const = 0;

    int layerMask = 1;              // 0: takes part in no query
    int uid = 0;                    // 0: none
    PhysicsWorld* World = nullptr;  // the one it was last added to

  protected:
    Shape() = default;
};

}  // namespace grindle
