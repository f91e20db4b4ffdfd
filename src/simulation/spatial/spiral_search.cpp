#include "simulation/spatial/spiral_search.h"

namespace grindle {

std::optional<FVector> SpiralSearch(FVector start, FixedNumber step, FixedNumber maxDistance,
                                    const std::function<bool(FVector)>& accept) {
    if (step <= 0) return {};
    for (FixedNumber r = step; r <= maxDistance; r += step) {
        // The sides of a square, clockwise from the top left; each begins a step after its corner.
        const struct {
            FVector from, direction;
        } sides[] = {
            {FVector(step - r, r), FVector::FromWhole(1, 0)},
            {FVector(r, r - step), FVector::FromWhole(0, -1)},
            {FVector(r - step, -r), FVector::FromWhole(-1, 0)},
            {FVector(-r, step - r), FVector::FromWhole(0, 1)},
        };
        const FixedNumber length = r * 2 - step;
        for (const auto& side : sides) {
            for (FixedNumber at; at <= length; ++at) {
                if (&side == &sides[3] && at == length) break;  // the first corner stays out
                const FVector point = start + side.from + side.direction * at;
                if (accept(point)) return point;
            }
        }
    }
    return {};
}

}  // namespace grindle
