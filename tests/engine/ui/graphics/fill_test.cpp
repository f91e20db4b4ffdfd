/*
 * Checks which part of a square picture each kind of fill shows. Shown() tests one point in each
 * of eight slices around the centre against the quads of FillPieces, and the result is compared
 * with a string of eight digits.
 */
#include "engine/ui/graphics/fill.h"

#include <gtest/gtest.h>

#include <cmath>

namespace grindle {
namespace {

// A point is inside when it is on the same side of all four edges, in whichever direction the
// corners run. Points on an edge count as inside, and a repeated corner adds no side, so triangles
// work too.
bool Inside(const FillPieces::Quad& quad, glm::vec2 point) {
    int left = 0, right = 0;
    for (int i = 0; i < 4; ++i) {
        const glm::vec2 a = quad[i], b = quad[(i + 1) % 4];
        const float side = (b.x - a.x) * (point.y - a.y) - (b.y - a.y) * (point.x - a.x);
        if (side > 0) ++left;
        if (side < 0) ++right;
    }
    return left == 0 || right == 0;
}

// Which of the square's eight slices around the centre are shown, clockwise from the top.
std::string Shown(const Fill& fill) {
    const FillPieces pieces(fill);
    std::string shown;
    for (int slice = 0; slice < 8; ++slice) {
        // The step is an eighth of a turn, taken at the middle of the slice to stay clear of its
        // borders.
        const float angle = (slice + 0.5f) * 0.785398f;
        const glm::vec2 point(0.5f + 0.3f * std::sin(angle), 0.5f + 0.3f * std::cos(angle));
        int covered = 0;
        for (const auto& quad : pieces.Quads()) covered += Inside(quad, point);
        // The digit counts quads, so pieces that overlap would show as 2.
        shown += static_cast<char>('0' + covered);
    }
    return shown;
}

TEST(Fill, ShowsAPartOfThePicture) {
    const FillMethod radial = FillMethod::Radial;
    // Radial origins 0 to 3 are bottom, right, top and left. An amount of 0.375 from the top shows
    // three slices clockwise; false turns the other way.
    const std::pair<Fill, const char*> cases[] = {
        {{FillMethod::Whole, 0.2f}, "11111111"},
        {{FillMethod::Horizontal, 0.5f, 0}, "00001111"},
        {{FillMethod::Horizontal, 0.5f, 1}, "11110000"},
        {{FillMethod::Vertical, 0.5f, 0}, "00111100"},
        {{FillMethod::Vertical, 0.5f, 1}, "11000011"},
        {{FillMethod::Vertical, 0, 1}, "00000000"},
        {{radial, 0, 2}, "00000000"},
        {{radial, 0.125f, 2}, "10000000"},
        {{radial, 0.375f, 2}, "11100000"},
        {{radial, 0.875f, 2}, "11111110"},
        {{radial, 0.25f, 2, false}, "00000011"},
        {{radial, 0.25f, 0}, "00001100"},
        {{radial, 0.25f, 1}, "00110000"},
        {{radial, 0.25f, 3}, "00000011"},
        {{radial, 0.625f, 3, false}, "01111100"},
        {{radial, 1, 3}, "11111111"},
    };
    for (const auto& [fill, shown] : cases) {
        EXPECT_EQ(Shown(fill), shown) << "case " << fill.amount << " from " << fill.origin;
    }
}

}  // namespace
}  // namespace grindle
