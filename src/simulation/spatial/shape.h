#pragma once

#include <string>
#include <vector>

#include "simulation/spatial/ray_cast.h"

namespace grindle {

class PhysicsWorld;

// Something that circles can overlap or run into.
class Shape {
  public:
    virtual ~Shape() = default;
    Shape(const Shape&) = delete;
    Shape& operator=(const Shape&) = delete;

    // A point that stands for the whole.
    virtual FVector BasePosition() const = 0;
    // False when the shape cannot touch anything inside the bound.
    virtual bool Test(const AABound& bound) const = 0;
    // Touching counts.
    virtual bool TestCircle(FVector position, FixedNumber radius) const = 0;
    // Enters what the ray meets, if it beats the record. The answer feeds the mask of what was hit.
    virtual bool TestCircleRay(const RayCast& ray, RayCastResult& result) const = 0;

    int layerMask = 1;  // 0: takes part in no query
    int uid = 0;        // 0: none
    PhysicsWorld* World = nullptr;

  protected:
    Shape() = default;
};

// Bodies, spawn points, zones, power-up places.
class CircleShape : public Shape {
  public:
    CircleShape(FVector position, FixedNumber radius) : Position(position), Radius(radius) {}

    FVector Position;
    FixedNumber Radius;
    FixedNumber TriggerRotation;  // how heroes and the camera are turned there; for views only

    FVector BasePosition() const override { return Position; }
    bool Test(const AABound& bound) const override {
        return bound.ContainsCircle(Position, Radius);
    }
    bool TestCircle(FVector position, FixedNumber radius) const override {
        return Position.InRange(position, Radius + radius);
    }
    bool TestCircleRay(const RayCast& ray, RayCastResult& result) const override;

    struct MoveResult {
        FVector position;
        bool collided = false;
        int maskHit = 0;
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

// Walls, pits and paths: all points within the radius of a line through some points, and, when it
// is closed, the area inside.
class LineShape : public Shape {
  public:
    LineShape(FixedNumber radius, std::vector<FVector> points, bool closed);

    const std::vector<FVector>& Points() const { return points_; }
    FixedNumber Radius() const { return radius_; }
    bool Closed() const { return closed_; }
    // Of the segment that starts at a point; the last one leads back to the first.
    FVector GetDiff(int segment) const { return segments_[segment].diff; }
    FixedNumber GetLength(int segment) const { return segments_[segment].length; }

    FVector BasePosition() const override { return points_[0]; }
    bool Test(const AABound& bound) const override { return bounds_.Intersects(bound); }
    bool TestCircle(FVector position, FixedNumber radius) const override;
    bool TestCircleRay(const RayCast& ray, RayCastResult& result) const override;

  private:
    struct Segment {
        FVector diff;
        FixedNumber length;
        FVector normal;  // to the left
        AABound bound;
    };
    int Last() const { return static_cast<int>(points_.size()) - 1; }
    FVector Next(int i) const { return points_[i == Last() ? 0 : i + 1]; }
    bool IsPolygon() const { return closed_ && points_.size() >= 3; }
    bool HasSegment(int i) const { return IsPolygon() || i < Last(); }
    // Whether a ray to the left of the point crosses the edge.
    static bool Crosses(FVector point, FVector from, FVector to);

    bool TestFace(int segment, const RayCast& ray, FixedNumber reach, RayCastResult& result) const;
    void TestPoint(int point, const RayCast& ray, FixedNumber reach, RayCastResult& result) const;
    void PushOut(const RayCast& ray, FixedNumber reach, RayCastResult& result) const;

    std::vector<FVector> points_;
    FixedNumber radius_;
    bool closed_;
    std::vector<Segment> segments_;
    AABound bounds_;
};

// The foot of the perpendicular from a point to the line through two others.
FVector ClosestPointOnLine(FVector from, FVector to, FVector point);
// Whether the point lies within the radius of the segment.
bool CapsuleTest(FVector from, FVector to, FixedNumber radius, FVector point);

}  // namespace grindle
