/*
 * Cuts an outline into triangles by taking off ears, and measures its signed area. Triangulate
 * works on a list of indices, not on the points: it uses SignedArea to put the list in
 * counter-clockwise order, then removes one corner at a time until fewer than three are left or
 * none can be cut.
 */
#include "engine/render/mesh/triangulate.h"

#include <algorithm>
#include <numeric>

namespace grindle {
namespace {

float Turn(glm::vec2 a, glm::vec2 b, glm::vec2 c) {
    return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}

bool Inside(glm::vec2 p, glm::vec2 a, glm::vec2 b, glm::vec2 c) {
    // A point on an edge counts as outside, so the triangle's own corners, which isEar tests along
    // with the rest, do not block it.
    return Turn(a, b, p) > 0 && Turn(b, c, p) > 0 && Turn(c, a, p) > 0;
}

}  // namespace

float SignedArea(std::span<const glm::vec2> outline) {
    float area = 0;
    for (size_t i = 0; i < outline.size(); ++i) {
        const glm::vec2 a = outline[i];
        const glm::vec2 b = outline[(i + 1) % outline.size()];
        area += a.x * b.y - b.x * a.y;
    }
    return area;
}

// Cuts off one ear after the other: a corner whose triangle holds no other corner.
std::vector<uint16_t> Triangulate(std::span<const glm::vec2> outline) {
    std::vector<uint16_t> left(outline.size());
    std::iota(left.begin(), left.end(), uint16_t{0});
    // The square (0,0), (0,1), (1,1), (1,0) runs clockwise and gives -2, so its list becomes 3, 2,
    // 1, 0. The tests for left turns below depend on this.
    if (SignedArea(outline) < 0) std::reverse(left.begin(), left.end());

    std::vector<uint16_t> triangles;
    const auto isEar = [&](size_t i) {
        const glm::vec2 a = outline[left[(i + left.size() - 1) % left.size()]];
        const glm::vec2 b = outline[left[i]];
        const glm::vec2 c = outline[left[(i + 1) % left.size()]];
        if (Turn(a, b, c) <= 0) return false;
        for (const uint16_t other : left) {
            if (Inside(outline[other], a, b, c)) return false;
        }
        return true;
    };
    while (left.size() >= 3) {
        size_t ear = 0;
        while (ear < left.size() && !isEar(ear)) ++ear;
        // Without an ear nothing gets shorter, and the loop would never end, as with points that
        // all lie on one line.
        if (ear == left.size()) break;
        triangles.insert(triangles.end(), {left[(ear + left.size() - 1) % left.size()], left[ear],
                                           left[(ear + 1) % left.size()]});
        left.erase(left.begin() + ear);
    }
    return triangles;
}

}  // namespace grindle
