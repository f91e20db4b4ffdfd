/*
 * Works out sizes and places for rows and grids from numbers alone. WishAlong adds up the wishes
 * of a row and WishAcross takes the greatest; ArrangeAlong and ArrangeAcross turn a given room
 * into spans. All four pass wishes through Effective, so that a style counts the same in measuring
 * and in placing.
 */
#include "engine/ui/layout/arrange.h"

#include <algorithm>
#include <cmath>

namespace grindle {

namespace {

// The wish as the style leaves it. Without resize, min equals preferred, so the element cannot
// shrink; spread gives it a share of at least 1. Raising preferred to min keeps the difference
// between them from going negative.
LayoutWish Effective(LayoutWish wish, const LineStyle& style) {
    if (!style.resize) wish = {wish.preferred, wish.preferred, 0};
    if (style.spread) wish.flexible = std::max(wish.flexible, 1.0f);
    wish.preferred = std::max(wish.preferred, wish.min);
    return wish;
}

// An element that keeps its size stands somewhere in the place that it was given.
LayoutSpan Within(LayoutSpan place, float size, float align) {
    return {place.start + (place.size - size) * align, size};
}

}  // namespace

LayoutWish WishAlong(std::span<const LayoutWish> elements, const LineStyle& style) {
    const float gaps = style.spacing * std::max<int>(static_cast<int>(elements.size()) - 1, 0);
    const float fixed = style.before + style.after + gaps;
    LayoutWish total{fixed, fixed, 0};
    for (const LayoutWish& element : elements) {
        const LayoutWish wish = Effective(element, style);
        total.min += wish.min;
        total.preferred += wish.preferred;
        total.flexible += wish.flexible;
    }
    return total;
}

LayoutWish WishAcross(std::span<const LayoutWish> elements, const LineStyle& style) {
    LayoutWish most;
    for (const LayoutWish& element : elements) {
        const LayoutWish wish = Effective(element, style);
        most.min = std::max(most.min, wish.min);
        most.preferred = std::max(most.preferred, wish.preferred);
        most.flexible = std::max(most.flexible, wish.flexible);
    }
    most.min += style.before + style.after;
    most.preferred += style.before + style.after;
    return most;
}

// There must be at least as many places as elements. If the room is smaller than all the min sizes
// together, elements keep those and run over its end.
void ArrangeAlong(float room, std::span<const LayoutWish> elements, const LineStyle& style,
                  std::span<LayoutSpan> places) {
    const LayoutWish total = WishAlong(elements, style);
    const float left = std::max(room - total.preferred, 0.0f);
    const float growable = total.preferred - total.min;
    // All elements go the same part of the way from min to preferred: wishes of 20 to 60 and 20 to
    // 40 in a room of 70 give (70 - 40) / 60 = 0.5, so 40 and 30.
    const float grown = growable > 0 ? std::clamp((room - total.min) / growable, 0.0f, 1.0f) : 0.0f;

    float next = style.before + (total.flexible > 0 ? 0 : left * style.align);
    for (size_t i = 0; i < elements.size(); ++i) {
        const LayoutWish wish = Effective(elements[i], style);
        float size = wish.min + (wish.preferred - wish.min) * grown;
        if (total.flexible > 0) size += left * wish.flexible / total.flexible;
        const LayoutSpan place{next, size};
        places[i] = style.resize ? place : Within(place, elements[i].preferred, style.align);
        next += size + style.spacing;
    }
}

LayoutSpan ArrangeAcross(float room, const LayoutWish& element, const LineStyle& style) {
    const LayoutSpan inside{style.before, room - style.before - style.after};
    const LayoutWish wish = Effective(element, style);
    float size = element.preferred;
    if (style.resize) {
        // A flexible element takes the whole room, others stop at preferred; min wins where the
        // room is too small.
        const float most = wish.flexible > 0 ? inside.size : wish.preferred;
        size = std::max(std::min(inside.size, most), wish.min);
    }
    return Within(inside, size, style.align);
}

GridShape ShapeOfGrid(int elements, GridConstraint constraint, int constraintCount, float width,
                      float cellWidth, float spacing) {
    const int count = std::max(constraintCount, 1);
    // Rounds up: 7 elements with 3 in each give (7 + 2) / 3 = 3 lines.
    const auto lines = [&](int inEach) { return (elements + inEach - 1) / inEach; };
    switch (constraint) {
        case GridConstraint::FixedColumnCount:
            return {count, lines(count)};
        case GridConstraint::FixedRowCount:
            return {std::max(lines(count), 1), count};
        default:
            break;
    }
    // Cells that were computed to fill the width must fit, hence a hair of tolerance.
    const float step = cellWidth + spacing;
    // The last column needs no gap after it, so one spacing is added to the width: cells of 100
    // with a spacing of 10 in 320 give 330 / 110 = 3.
    const int fitting =
        step > 0 ? static_cast<int>(std::floor((width + spacing + 0.001f) / step)) : elements;
    const int columns = std::max(fitting, 1);
    return {columns, lines(columns)};
}

}  // namespace grindle
