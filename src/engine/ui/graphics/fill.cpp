#include "engine/ui/graphics/fill.h"

#include <algorithm>
#include <cmath>

namespace grindle {

namespace {

// The point of the square's edge that a turn leads to: 0 is the middle of the top, an eighth the
// upper right corner.
glm::vec2 EdgePoint(float turn) {
    const float eighths = (turn - std::floor(turn)) * 8;
    const int side = static_cast<int>((eighths + 1) / 2) % 4;
    const float along = eighths > 7 ? eighths - 8 : eighths - 2.0f * side;  // from -1 to 1
    const float angle = along * 0.785398f;
    const float offset = std::tan(angle) / 2;
    switch (side) {
        case 0:
            return {0.5f + offset, 1};
        case 1:
            return {1, 0.5f - offset};
        case 2:
            return {0.5f - offset, 0};
        default:
            return {0, 0.5f + offset};
    }
}

}  // namespace

FillPieces::FillPieces(const Fill& fill) {
    const float amount = std::clamp(fill.amount, 0.0f, 1.0f);
    const bool far = fill.origin == 1;
    if (fill.method == FillMethod::Horizontal) {
        AddBox({far ? 1 - amount : 0, 0}, {far ? 1 : amount, 1});
    } else if (fill.method == FillMethod::Vertical) {
        AddBox({0, far ? 1 - amount : 0}, {1, far ? 1 : amount});
    } else if (fill.method == FillMethod::Radial && amount < 1) {
        // The origins go round against the clock from the bottom.
        AddSweep(0.5f - 0.25f * fill.origin, fill.clockwise ? amount : -amount);
    } else {
        AddBox({0, 0}, {1, 1});
    }
}

void FillPieces::AddBox(glm::vec2 min, glm::vec2 max) {
    if (min.x < max.x && min.y < max.y) {
        quads_[count_++] = {min, {max.x, min.y}, max, {min.x, max.y}};
    }
}

// The part between two turns, one piece from corner to corner.
void FillPieces::AddSweep(float from, float sweep) {
    const float to = from + sweep;
    const float direction = sweep > 0 ? 1 : -1;
    while ((to - from) * direction > 1e-6f) {
        // The square's corners lie at odd eighths.
        const float quarters = (from - 0.125f) * 4 * direction;
        const float corner = (std::floor(quarters + 1e-4f) + 1) / 4 * direction + 0.125f;
        const float end = direction > 0 ? std::min(corner, to) : std::max(corner, to);
        const glm::vec2 last = EdgePoint(end);
        quads_[count_++] = {glm::vec2(0.5f), EdgePoint(from), last, last};
        from = end;
    }
}

}  // namespace grindle
