#include "simulation/spatial/line_geometry.h"

namespace grindle {

FVector ClosestPointOnLine(FVector from, FVector to, FVector point) {
    const FixedNumber a = to.Y() - from.Y();
    const FixedNumber b = from.X() - to.X();
    const FixedNumber c1 = a * from.X() + b * from.Y();
    const FixedNumber c2 = -b * point.X() + a * point.Y();
    const FixedNumber det = a * a - b * -b;
    if (det == 0) return point;
    return FVector((a * c1 - b * c2) / det, (a * c2 - -b * c1) / det);
}

bool CapsuleTest(FVector from, FVector to, FixedNumber radius, FVector point) {
    const FixedNumber square = radius * radius;
    if ((point - from).SqrMagnitude() <= square || (point - to).SqrMagnitude() <= square) {
        return true;
    }
    const FVector way = to - from;
    const FixedNumber along = (point - from).Dot(way);
    if (along <= 0) return false;
    const FixedNumber length = way.Magnitude();
    if (along / length > length) return false;
    const FVector closest = from + way * (along / (length * length));
    return (closest - point).SqrMagnitude() <= square;
}

}  // namespace grindle
