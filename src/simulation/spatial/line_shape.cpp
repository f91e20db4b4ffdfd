#include "simulation/spatial/line_shape.h"

#include "foundation/core/errors.h"
#include "simulation/spatial/line_geometry.h"

namespace grindle {
namespace {

// How much the exact tests may be off.
constexpr FixedNumber kRounding{5};

// Whether the point lies in the box of two others, give or take the rounding.
bool IsBetween(FVector point, FVector a, FVector b) {
    return AABound(a, b, kRounding).Contains(point);
}

}  // namespace

LineShape::LineShape(FixedNumber radius, std::vector<FVector> points, bool closed)
    : points_(std::move(points)), radius_(radius), closed_(closed) {
    if (points_.empty()) throw ArgumentError("A line needs at least one point.");
    bounds_ = AABound(points_[0], FixedNumber());
    for (int i = 0; i <= Last(); ++i) {
        const FVector from = points_[i];
        const FVector diff = Next(i) - from;
        const FixedNumber length = diff.Magnitude();
        segments_.push_back({.diff = diff,
                             .length = length,
                             .normal = (-diff.GetCross()).NormalizedBy(length),
                             .bound = AABound(from, Next(i), radius_)});
        const AABound point(from, radius_);
        bounds_ = AABound(
            FixedMath::Min(bounds_.left, point.left), FixedMath::Max(bounds_.right, point.right),
            FixedMath::Max(bounds_.top, point.top), FixedMath::Min(bounds_.bottom, point.bottom));
    }
}

bool LineShape::Crosses(FVector point, FVector from, FVector to) {
    if ((point.rawY < from.rawY) == (point.rawY < to.rawY)) return false;
    const FVector edge = from - to;
    const auto area = static_cast<uint64_t>((point - to).rawY) * static_cast<uint64_t>(edge.rawX);
    return point.X() < to.X() + FixedNumber(static_cast<int64_t>(area) / edge.rawY);
}

bool LineShape::TestCircle(FVector position, FixedNumber otherRadius) const {
    const FixedNumber reach = otherRadius + radius_;
    const FixedNumber reachSquare = reach * reach;
    bool inside = false;
    for (int i = 0; i <= Last(); ++i) {
        const FVector point = points_[i];
        if (IsPolygon() && Crosses(position, points_[i == 0 ? Last() : i - 1], point)) {
            inside = !inside;
        }
        const Segment& segment = segments_[i];
        if (!segment.bound.ContainsCircle(position, reach)) continue;
        const FVector toPosition = position - point;
        if (toPosition.SqrMagnitude() <= reachSquare) return true;
        if (!HasSegment(i)) continue;
        const FixedNumber along = toPosition.Dot(segment.diff);
        if (along <= 0 || along / segment.length > segment.length) continue;
        const FVector closest = point + segment.diff * (along / (segment.length * segment.length));
        if ((closest - position).SqrMagnitude() <= reachSquare) return true;
    }
    return inside;
}

void LineShape::TestCircleRay(const RayCast& ray, RayCastResult& result) const {
    if (!Test(ray.bound)) return;
    const FixedNumber reach = ray.radius + radius_;
    bool inside = false;
    for (int k = 0; k <= Last(); ++k) {
        if (IsPolygon() && Crosses(ray.origin, Next(k), points_[k])) inside = !inside;
        if (!segments_[k].bound.Intersects(ray.bound)) continue;
        if (HasSegment(k) && TestFace(k, ray, reach, result)) continue;
        TestPoint(k, ray, reach, result);
    }
    if (inside) return PushOut(ray, reach, result);
    const FVector toLast = points_[Last()] - ray.origin;
    const FixedNumber square = toLast.SqrMagnitude();
    if (square < reach * reach) {
        const FixedNumber away = FixedMath::Sqrt(square);
        if (result.CanSetOverlapping(reach - away)) {
            result.SetOverlapping(reach - away, toLast.NormalizedBy(away));
        }
    }
}

// The side of the segment that faces the ray's origin, pushed towards it by the reach: the moving
// circle touches the wall when its centre crosses that line. True when the origin lies behind it,
// which settles the segment.
bool LineShape::TestFace(int k, const RayCast& ray, FixedNumber reach,
                         RayCastResult& result) const {
    const FVector from = points_[k];
    const FVector origin = ray.origin;
    const FVector end = origin + ray.vector;
    FVector normal = segments_[k].normal;
    if ((from - origin).Dot(normal) > 0) normal = -normal;
    const FVector faceFrom = from + normal * reach;
    const FVector faceTo = Next(k) + normal * reach;

    const FixedNumber a1 = faceTo.Y() - faceFrom.Y();
    const FixedNumber b1 = faceFrom.X() - faceTo.X();
    const FixedNumber a2 = end.Y() - origin.Y();
    const FixedNumber b2 = origin.X() - end.X();
    const FixedNumber det = a1 * b2 - a2 * b1;
    if (det == 0) return false;  // parallel, or no way at all
    const FixedNumber c1 = a1 * faceFrom.X() + b1 * faceFrom.Y();

    const FixedNumber c3 = -b1 * origin.X() + a1 * origin.Y();
    const FixedNumber det2 = a1 * a1 - (-b1) * b1;
    const FVector foot((a1 * c1 - b1 * c3) / det2, (a1 * c3 - (-b1) * c1) / det2);
    if (IsBetween(foot, faceFrom, faceTo) && (faceFrom - origin).Dot(normal) >= 0) {
        const FixedNumber depth = (foot - origin).Magnitude();
        if (depth < reach) {
            if (result.CanSetOverlapping(depth)) result.SetOverlapping(depth, -normal);
            return true;
        }
    }

    const FixedNumber c2 = a2 * origin.X() + b2 * origin.Y();
    const FVector crossing((b2 * c1 - b1 * c2) / det, (a1 * c2 - a2 * c1) / det);
    if (ray.Direction().Dot(normal) <= 0 && IsBetween(crossing, faceFrom, faceTo) &&
        IsBetween(crossing, origin, end)) {
        const FixedNumber distance = (crossing - origin).Magnitude();
        if (result.CanSetHit(distance)) result.SetHit(distance, normal);
    }
    return false;
}

// Tests a point of the line, as a circle of the reach.
void LineShape::TestPoint(int k, const RayCast& ray, FixedNumber reach,
                          RayCastResult& result) const {
    const FVector toPoint = points_[k] - ray.origin;
    const FixedNumber square = toPoint.SqrMagnitude();
    const FixedNumber reachSquare = reach * reach;
    if (square <= reachSquare) {
        const FixedNumber away = FixedMath::Sqrt(square);
        if (result.CanSetOverlapping(reach - away)) {
            result.SetOverlapping(reach - away, toPoint.NormalizedBy(away));
        }
        return;
    }
    const FixedNumber ahead = toPoint.Dot(ray.Direction());
    if (ahead < 0) return;
    const FixedNumber h = (reachSquare + ahead * ahead) - toPoint.Dot(toPoint);
    if (h < 0 || ahead * ahead < h) return;
    const FixedNumber distance = ahead - FixedMath::Sqrt(h);
    if (distance <= ray.Distance() && result.CanSetHit(distance)) {
        result.SetHit(distance, toPoint.Normalized());
    }
}

// A circle inside the closed line is pushed out through the nearest edge, whatever else was found.
void LineShape::PushOut(const RayCast& ray, FixedNumber reach, RayCastResult& result) const {
    FixedNumber nearest = FixedNumber::MaxValue;
    FVector target;
    for (int k = 0; k <= Last(); ++k) {
        const int edge = k == 0 ? Last() : k - 1;
        const FVector closest = ClosestPointOnLine(points_[k], points_[edge], ray.origin);
        const FixedNumber square = (closest - ray.origin).SqrMagnitude();
        if (square >= nearest) continue;
        nearest = square;
        target = closest + segments_[edge].normal * reach;
    }
    const FVector back = ray.origin - target;
    const FixedNumber length = back.Magnitude();
    result.SetOverlapping(length, back.NormalizedBy(length));
}

}  // namespace grindle
