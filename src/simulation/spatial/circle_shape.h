#pragma once

#include "simulation/spatial/shape.h"

namespace grindle {

// Circles are bodies, spawn points, zones and places of power-ups.
class CircleShape : public Shape {
  public:
    CircleShape(FVector position, FixedNumber radius) : Position(position), Radius(radius) {}

    FVector Position;
    FixedNumber Radius;
    FixedNumber TriggerRotation;  // how heroes and the camera are turned there; for views only

    FVector BasePosition() const override { return Position; }
    AABound Territory() const override { return AABound::Everywhere(); }
    bool Test(const AABound& bound) const override {
        return bound.ContainsCircle(Position, Radius);
    }
    bool TestCircle(FVector position, FixedNumber radius) const override {
        return Position.InRange(position, Radius + radius);
    }
    void TestCircleRay(const RayCast& ray, RayCastResult& result) const override;

    struct MoveResult {
        FVector position;
        bool collided = false;
    };
    // Moves the circle, stops it just short of what it meets, and lets it slide along that once.
    MoveResult Move(FVector way, int collisionMask) {
        const MoveResult moved = GetMovePosition(Position, way, collisionMask, true);
        Position = moved.position;
        return moved;
    }
    // Where a circle of this size would end. This circle itself does not stand in the way.
    MoveResult GetMovePosition(FVector from, FVector way, int collisionMask, bool slide) const;
};

}  // namespace grindle
