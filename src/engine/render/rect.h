#pragma once

#include <algorithm>
#include <glm/vec2.hpp>

namespace grindle {

// An upright rectangle. Wherever the engine speaks of screens and canvases, y grows upwards.
struct Rect {
    glm::vec2 min{0};
    glm::vec2 max{0};

    static Rect At(glm::vec2 corner, glm::vec2 size) { return {corner, corner + size}; }
    static Rect Around(glm::vec2 centre, glm::vec2 size) {
        return {centre - size * 0.5f, centre + size * 0.5f};
    }

    float Width() const { return max.x - min.x; }
    float Height() const { return max.y - min.y; }
    glm::vec2 Size() const { return max - min; }
    glm::vec2 Centre() const { return (min + max) * 0.5f; }
    bool Empty() const { return max.x <= min.x || max.y <= min.y; }
    bool Contains(glm::vec2 p) const {
        return p.x >= min.x && p.x < max.x && p.y >= min.y && p.y < max.y;
    }
    // The rectangle grown by the margin on every side, or shrunk where that is negative.
    Rect Grown(float margin) const { return {min - margin, max + margin}; }
    Rect Intersection(const Rect& other) const {
        return {{std::max(min.x, other.min.x), std::max(min.y, other.min.y)},
                {std::min(max.x, other.max.x), std::min(max.y, other.max.y)}};
    }

    friend bool operator==(const Rect&, const Rect&) = default;
};

}  // namespace grindle
