#pragma once

#include <vector>

#include "simulation/spatial/shape.h"

namespace grindle {

// Walls, pits and paths: all points within the radius of a line through some points, and, when it
// is closed, the area inside.
class LineShape : public Shape {
  public:
    LineShape(FixedNumber radius, std::vector<FVector> points, bool closed);

    const std::vector<FVector>& Points() const { return points_; }
    FixedNumber Radius() const { return radius_; }
    bool Closed() const { return closed_; }
    // The way along the segment that starts at a point; the last one leads back to the first.
    FVector GetDiff(int segment) const { return segments_[segment].diff; }
    FixedNumber GetLength(int segment) const { return segments_[segment].length; }

    FVector BasePosition() const override { return points_[0]; }
    AABound Territory() const override { return bounds_; }
    bool Test(const AABound& bound) const override { return bounds_.Intersects(bound); }
    bool TestCircle(FVector position, FixedNumber radius) const override;
    void TestCircleRay(const RayCast& ray, RayCastResult& result) const override;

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
    // Whether the edge lies to the right of the point, at its height.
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

}  // namespace grindle
