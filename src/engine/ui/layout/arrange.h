#pragma once

#include <glm/vec2.hpp>
#include <span>

namespace grindle {

// The arithmetic of layout groups, for one direction at a time.

// How long an element wants to be: never below min, gladly as long as preferred, and beyond that by
// its share of the room that is left.
struct LayoutWish {
    float min = 0;
    float preferred = 0;
    float flexible = 0;

    friend bool operator==(const LayoutWish&, const LayoutWish&) = default;
};

struct LayoutSpan {
    float start = 0;
    float size = 0;

    friend bool operator==(const LayoutSpan&, const LayoutSpan&) = default;
};

struct LineStyle {
    float before = 0;  // room at the ends
    float after = 0;
    float spacing = 0;
    float align = 0;      // where the elements stand in room that nobody takes, from 0 to 1
    bool resize = true;   // elements get the size they wish; otherwise they keep theirs
    bool spread = false;  // room that is left is shared by all, as if everyone had wished for some
};

// What a whole row wishes along its direction, and across it.
LayoutWish WishAlong(std::span<const LayoutWish> elements, const LineStyle& style);
LayoutWish WishAcross(std::span<const LayoutWish> elements, const LineStyle& style);

// Gives every element its place in a room. For elements that keep their size, the wish is that
// size.
void ArrangeAlong(float room, std::span<const LayoutWish> elements, const LineStyle& style,
                  std::span<LayoutSpan> places);
LayoutSpan ArrangeAcross(float room, const LayoutWish& element, const LineStyle& style);

// A grid has equal cells, filled row by row.
enum class GridConstraint { Flexible, FixedColumnCount, FixedRowCount };

struct GridShape {
    int columns = 1;
    int rows = 1;
};
// A flexible grid has as many columns as fit the width, and at least one.
GridShape ShapeOfGrid(int elements, GridConstraint constraint, int constraintCount, float width,
                      float cellWidth, float spacing);

}  // namespace grindle
