/*
 * Measures and places the children of rows, columns and grids, one axis at a time. Wish tells how
 * much room the children would take, and Arrange reads the size of the group's own rectangle and
 * gives each child its span through SetSpan. Both pick children with Elements, so measuring and
 * placing deal with the same ones in the same order. Widths have to be settled before heights,
 * because a grid counts its rows from the width it has.
 */
#include "engine/ui/layout/layout_group.h"

#include <algorithm>

namespace grindle {

namespace {

float Before(const glm::vec4& padding, int axis) {
    return axis == 0 ? padding.x : padding.z;
}
float After(const glm::vec4& padding, int axis) {
    return axis == 0 ? padding.y : padding.w;
}

}  // namespace

// The order of the children is the order of their places. A child without a LayoutItem takes part
// as long as it has a rectangle.
std::vector<UiRect*> LayoutGroup::Elements() const {
    std::vector<UiRect*> elements;
    for (const SceneObject* child : Object().Children()) {
        if (!child->ActiveSelf()) continue;
        const auto* item = child->Get<LayoutItem>();
        if (item && item->Hint().ignored) continue;
        if (UiRect* rect = child->Get<UiRect>()) elements.push_back(rect);
    }
    return elements;
}

void LineGroup::SetStyle(const LineGroupStyle& style) {
    style_ = style;
    RequestLayout(*this);
}

LineStyle LineGroup::StyleAlong(int axis) const {
    return {.before = Before(style_.padding, axis),
            .after = After(style_.padding, axis),
            .spacing = style_.spacing,
            .align = style_.align[axis],
            .resize = axis == 0 ? style_.resizeWidth : style_.resizeHeight,
            .spread = axis == 0 ? style_.spreadWidth : style_.spreadHeight};
}

// An element that keeps its size wishes exactly that size and no share of what is left: one 80
// wide gives {80, 80, 0}.
std::vector<LayoutWish> LineGroup::Wishes(const std::vector<UiRect*>& elements, int axis) const {
    const bool resize = StyleAlong(axis).resize;
    std::vector<LayoutWish> wishes;
    for (const UiRect* element : elements) {
        const float size = element->Size()[axis];
        wishes.push_back(resize ? WishOf(element->Object(), axis) : LayoutWish{size, size, 0});
    }
    return wishes;
}

LayoutWish LineGroup::Wish(int axis) const {
    const std::vector<LayoutWish> wishes = Wishes(Elements(), axis);
    return axis == direction_ ? WishAlong(wishes, StyleAlong(axis))
                              : WishAcross(wishes, StyleAlong(axis));
}

// The group's object needs a UiRect, and its size on this axis must already be final, since the
// room is read from it. Wishes, places and elements share their indices.
void LineGroup::Arrange(int axis) {
    const std::vector<UiRect*> elements = Elements();
    const std::vector<LayoutWish> wishes = Wishes(elements, axis);
    const LineStyle style = StyleAlong(axis);
    const float room = Object().Get<UiRect>()->Size()[axis];
    std::vector<LayoutSpan> places(elements.size());
    if (axis == direction_) {
        ArrangeAlong(room, wishes, style, places);
    } else {
        std::transform(wishes.begin(), wishes.end(), places.begin(),
                       [&](const LayoutWish& wish) { return ArrangeAcross(room, wish, style); });
    }
    for (size_t i = 0; i < elements.size(); ++i) {
        elements[i]->SetSpan(axis, places[i].start, places[i].size);
    }
}

void GridGroup::SetStyle(const GridGroupStyle& style) {
    style_ = style;
    RequestLayout(*this);
}

// The width decides the shape on both axes, so asking for the height before the width is set would
// count rows for the old width.
GridShape GridGroup::Shape(int elements) const {
    const float width = Object().Get<UiRect>()->Size().x - style_.padding.x - style_.padding.y;
    return ShapeOfGrid(elements, style_.constraint, style_.constraintCount, width,
                       style_.cellSize.x, style_.spacing.x);
}

LayoutWish GridGroup::Wish(int axis) const {
    const int elements = static_cast<int>(Elements().size());
    const GridShape shape = Shape(elements);
    const auto length = [&](int cells) {
        // Cells have one gap fewer than their number: 3 cells of 100 with a spacing of 10 take 320
        // plus padding. The max keeps an empty grid from counting a gap of -1.
        const float gaps = style_.spacing[axis] * static_cast<float>(std::max(cells - 1, 0));
        return Before(style_.padding, axis) + After(style_.padding, axis) + gaps +
               style_.cellSize[axis] * static_cast<float>(cells);
    };
    if (axis == 1) return {length(shape.rows), length(shape.rows), 0};
    // A flexible grid makes do with one column and would like to have a single row.
    const bool flexible = style_.constraint == GridConstraint::Flexible;
    return {length(flexible ? 1 : shape.columns), length(flexible ? elements : shape.columns), 0};
}

void GridGroup::Arrange(int axis) {
    const std::vector<UiRect*> elements = Elements();
    const int count = static_cast<int>(elements.size());
    const GridShape shape = Shape(count);
    // Columns that stay empty don't count, so 2 elements in a grid of 5 columns are aligned as a
    // block of 2.
    const int lines = axis == 0 ? std::min(shape.columns, count) : shape.rows;
    const float cell = style_.cellSize[axis];
    const float step = cell + style_.spacing[axis];
    const float taken = step * static_cast<float>(lines) - style_.spacing[axis];
    const float room = Object().Get<UiRect>()->Size()[axis] - Before(style_.padding, axis) -
                       After(style_.padding, axis);
    // With a room of 500, 320 taken and an align of 0.5, the block starts 90 behind the padding.
    // If the cells need more than the room, the difference is negative and the block sticks out by
    // the same shares.
    const float start = Before(style_.padding, axis) + (room - taken) * style_.align[axis];
    for (int i = 0; i < count; ++i) {
        // With 3 columns, element 4 stands in column 1 of row 1, both counted from 0.
        const int line = axis == 0 ? i % shape.columns : i / shape.columns;
        elements[i]->SetSpan(axis, start + step * static_cast<float>(line), cell);
    }
}

}  // namespace grindle
