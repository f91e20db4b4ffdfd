/*
 * Measures a line once, then maps a progress from 0 to 1 to a point on it by walking the segments
 * up to the wanted distance.
 */
#include "simulation/level/line_progress.h"

namespace grindle {

// Only a reference to the path is kept, so the path has to outlive this object.
LineProgress::LineProgress(const LineShape& path, bool checkpointed) : path_(path) {
    const auto& points = path.Points();
    const int segments = static_cast<int>(points.size()) - 1;
    for (int i = 0; i < segments; ++i) totalLength_ += path.GetLength(i);
    Checkpoints.push_back({FixedNumber::Zero});
    constexpr size_t kFewestPoints = 7;
    if (checkpointed && points.size() >= kFewestPoints) {
        FixedNumber distance;
        for (int i = 0; i < segments - 1; ++i) {
            distance += path.GetDiff(i).Magnitude();
            // A squared length below a half means a segment shorter than about 0.71. The last
            // segment is not tested, as the end gets its own checkpoint below.
            if (path.GetDiff(i).SqrMagnitude() < FixedNumber::Half) {
                Checkpoints.push_back({distance / totalLength_});
            }
        }
    }
    Checkpoints.push_back({FixedNumber::One});
}

FVector LineProgress::GetPosition(FixedNumber progress) const {
    const auto& points = path_.Points();
    const FixedNumber target = totalLength_ * progress;
    FixedNumber start;
    for (size_t i = 0; i + 1 < points.size(); ++i) {
        const FixedNumber length = path_.GetLength(static_cast<int>(i));
        if (start + length >= target) {
            // With segments of 4 and 6, a progress of 0.7 wants distance 7, which lies (7 - 4) /
            // 6, or half way, along the second.
            return FVector::Lerp(points[i], points[i + 1], (target - start) / length);
        }
        start += length;
    }
    // A path of a single point has no segments and ends up here.
    return points.back();
}

}  // namespace grindle
