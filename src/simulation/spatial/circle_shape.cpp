#include "simulation/spatial/circle_shape.h"

#include "simulation/spatial/physics_world.h"

namespace grindle {
namespace {

// How far from an obstacle a moved circle stops.
constexpr FixedNumber kGap = FixedNumber::FromTwoDecimal(1);

// The way along the wall that was hit, turned the way the circle was going.
FVector SlideDirection(FVector wall, FVector direction) {
    if (wall.Cross(direction) > 0) wall = -wall;
    const FVector along = wall.GetCross();
    return along.Dot(direction) < 0 ? (along + direction) * FixedNumber::Half : along;
}

}  // namespace

void CircleShape::TestCircleRay(const RayCast& ray, RayCastResult& result) const {
    if (!ray.bound.ContainsCircle(Position, Radius)) return;
    const FixedNumber reach = Radius + ray.radius;
    const FixedNumber reachSquare = reach * reach;
    const FVector toCentre = Position - ray.origin;
    if (toCentre.SqrMagnitude() < reachSquare) {
        const FixedNumber away = toCentre.Magnitude();
        if (!result.CanSetOverlapping(reach - away)) return;
        // Two circles in the same place part the way that the one who moves wants to go.
        const FVector inwards = away == 0 ? -ray.Direction() : toCentre.NormalizedBy(away);
        result.SetOverlapping(reach - away, inwards);
        return;
    }
    const FixedNumber ahead = toCentre.Dot(ray.Direction());
    if (ahead < 0) return;
    const FixedNumber h = (reachSquare + ahead * ahead) - toCentre.Dot(toCentre);
    if (h < 0) return;
    const FixedNumber distance = ahead - FixedMath::Sqrt(h);
    if (distance < 0 || distance > ray.Distance() || !result.CanSetHit(distance)) return;
    result.SetHit(distance, toCentre.Normalized());
}

CircleShape::MoveResult CircleShape::GetMovePosition(FVector from, FVector way, int collisionMask,
                                                     bool slide) const {
    const RayCast ray(from, way, Radius);
    RayCastResult first;
    MoveResult move;
    move.collided = World->TestCircleRay(ray, first, collisionMask, this);
    if (!move.collided) {
        move.position = from + way;
        return move;
    }
    first.distance += first.Overlapping ? kGap : -kGap;
    const FVector stop = first.GetPoint(ray);
    const FixedNumber remaining = ray.Distance() - first.distance;
    move.position = stop;
    if (!slide || (remaining <= 0 && !first.Overlapping)) return move;

    // A circle that was pushed out of an obstacle goes on as it was going, even backwards.
    FVector along = ray.Direction();
    FixedNumber length = remaining;
    if (!first.Overlapping) {
        along = SlideDirection(first.normal, ray.Direction());
        length = ray.Direction().Dot(along * remaining);
    }
    const RayCast slideRay(stop, along, length, Radius);
    RayCastResult second;
    if (!World->TestCircleRay(slideRay, second, collisionMask, this)) {
        move.position = stop + along * length;
        return move;
    }
    const FVector end = second.GetPoint(slideRay);
    const bool wedged = first.Overlapping && second.Overlapping;
    move.position = wedged ? FVector::Lerp(stop, end, FixedNumber::Half) : end;
    return move;
}

}  // namespace grindle
