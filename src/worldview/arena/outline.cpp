#include "worldview/arena/outline.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>
#include <limits>
#include <tuple>

namespace grindle {
namespace {

// The cross product: positive where the second direction leads to the left of the first.
float Cross(glm::vec2 a, glm::vec2 b) {
    return a.x * b.y - a.y * b.x;
}

// The part of a convex outline to the left of a line.
Outline LeftOf(const Outline& outline, glm::vec2 from, glm::vec2 to) {
    Outline left;
    for (size_t i = 0; i < outline.size(); ++i) {
        const glm::vec2 a = outline[i];
        const glm::vec2 b = outline[(i + 1) % outline.size()];
        const float sideA = Cross(to - from, a - from);
        const float sideB = Cross(to - from, b - from);
        if (sideA >= 0) left.push_back(a);
        if (sideA * sideB < 0) left.push_back(glm::mix(a, b, sideA / (sideA - sideB)));
    }
    return left;
}

}  // namespace

Outline OutlineOf(const Rect& area) {
    return {area.min, {area.max.x, area.min.y}, area.max, {area.min.x, area.max.y}};
}

Outline RoundOutline(glm::vec2 centre, float radius) {
    constexpr int kCorners = 16;
    Outline outline;
    for (int i = 0; i < kCorners; ++i) {
        const float turn = glm::two_pi<float>() * static_cast<float>(i) / kCorners;
        outline.push_back(centre + radius * glm::vec2(std::cos(turn), std::sin(turn)));
    }
    return outline;
}

// The hull is followed along the lower side first, then back along the upper one.
Outline HullOf(Outline points) {
    std::ranges::sort(points, [](glm::vec2 a, glm::vec2 b) {
        return std::tuple(a.x, a.y) < std::tuple(b.x, b.y);
    });
    Outline hull;
    for (int side = 0; side < 2; ++side) {
        const size_t start = hull.size();
        for (const glm::vec2 point : points) {
            while (hull.size() >= start + 2 &&
                   Cross(hull.back() - hull[hull.size() - 2], point - hull.back()) <= 0) {
                hull.pop_back();
            }
            hull.push_back(point);
        }
        if (!hull.empty()) hull.pop_back();  // the upper side begins with this corner
        std::ranges::reverse(points);
    }
    return hull;
}

Outline Intersection(const Outline& a, const Outline& b) {
    if (b.size() < 3) return {};
    Outline shared = a;
    for (size_t i = 0; i < b.size() && !shared.empty(); ++i) {
        shared = LeftOf(shared, b[i], b[(i + 1) % b.size()]);
    }
    return shared.size() < 3 ? Outline() : shared;
}

glm::vec2 MitreOf(glm::vec2 before, glm::vec2 after) {
    constexpr float kSharpest = 0.3f;  // beyond that, corners would reach too far
    return (before + after) / std::max(1 + glm::dot(before, after), kSharpest);
}

Outline Grown(const Outline& outline, float by) {
    const size_t count = outline.size();
    const auto outwards = [&](size_t edge) {
        const glm::vec2 along = outline[(edge + 1) % count] - outline[edge % count];
        return glm::normalize(glm::vec2(along.y, -along.x));
    };
    Outline grown;
    for (size_t i = 0; i < count; ++i) {
        grown.push_back(outline[i] + MitreOf(outwards(i + count - 1), outwards(i)) * by);
    }
    return grown;
}

Rect BoundsOf(const Outline& outline) {
    if (outline.empty()) return {};
    Rect bounds{outline[0], outline[0]};
    for (const glm::vec2 point : outline) {
        bounds = {glm::min(bounds.min, point), glm::max(bounds.max, point)};
    }
    return bounds;
}

float DistanceToLine(glm::vec2 point, glm::vec2 from, glm::vec2 to) {
    const glm::vec2 along = to - from;
    const float length = glm::dot(along, along);
    const float part = length > 0 ? glm::dot(point - from, along) / length : 0;
    return glm::distance(point, from + along * std::clamp(part, 0.0f, 1.0f));
}

float DistanceToEdge(glm::vec2 point, const Outline& outline) {
    float nearest = std::numeric_limits<float>::max();
    for (size_t i = 0; i < outline.size(); ++i) {
        const glm::vec2 next = outline[(i + 1) % outline.size()];
        nearest = std::min(nearest, DistanceToLine(point, outline[i], next));
    }
    return nearest;
}

}  // namespace grindle
