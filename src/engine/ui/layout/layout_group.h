#pragma once

#include <glm/vec4.hpp>
#include <vector>

#include "engine/ui/layout/layout.h"
#include "engine/ui/layout/layout_item.h"
#include "engine/ui/ui_rect.h"

namespace grindle {

// Places the children of its object: those that are active, have a rectangle and are not ignored.
// It does so before the frame is drawn when anything has changed, or at once when asked for it
// (see Layout).
class LayoutGroup : public Component, public LayoutSource {
  public:
    virtual void Arrange(int axis) = 0;

    void OnEnable() override { RequestLayout(*this); }
    void OnDisable() override { RequestLayout(*this); }

  protected:
    std::vector<UiRect*> Elements() const;
};

struct LineGroupStyle {
    glm::vec4 padding{0};  // left, right, top, bottom
    float spacing = 0;
    glm::vec2 align{0};  // where elements stand in room that is left: from the left, from the top
    // Whether elements get the size they wish, or keep theirs.
    bool resizeWidth = true;
    bool resizeHeight = true;
    // Whether room that is left is shared by all.
    bool spreadWidth = false;
    bool spreadHeight = false;
};

// Places children one after the other.
class LineGroup : public LayoutGroup {
  public:
    const LineGroupStyle& Style() const { return style_; }
    void SetStyle(const LineGroupStyle& style);

    LayoutWish Wish(int axis) const override;
    void Arrange(int axis) override;

    static constexpr auto Fields() {
        using S = LineGroupStyle;
        return FieldsOfPart<&LineGroup::style_, &S::padding, &S::spacing, &S::align,
                            &S::resizeWidth, &S::resizeHeight, &S::spreadWidth, &S::spreadHeight>();
    }

  protected:
    explicit LineGroup(int direction) : direction_(direction) {}

  private:
    LineStyle StyleAlong(int axis) const;
    std::vector<LayoutWish> Wishes(const std::vector<UiRect*>& elements, int axis) const;

    LineGroupStyle style_;
    int direction_;
};

// A row goes from left to right.
class RowGroup : public LineGroup {
  public:
    RowGroup() : LineGroup(0) {}
};
// A column goes from top to bottom.
class ColumnGroup : public LineGroup {
  public:
    ColumnGroup() : LineGroup(1) {}
};

struct GridGroupStyle {
    glm::vec4 padding{0};
    glm::vec2 spacing{0};
    glm::vec2 cellSize{100};
    glm::vec2 align{0};
    GridConstraint constraint = GridConstraint::Flexible;
    int constraintCount = 2;
};

// A grid has equal cells, filled row by row.
class GridGroup : public LayoutGroup {
  public:
    const GridGroupStyle& Style() const { return style_; }
    void SetStyle(const GridGroupStyle& style);

    LayoutWish Wish(int axis) const override;
    void Arrange(int axis) override;

    static constexpr auto Fields() {
        using S = GridGroupStyle;
        return FieldsOfPart<&GridGroup::style_, &S::padding, &S::spacing, &S::cellSize, &S::align,
                            &S::constraint, &S::constraintCount>();
    }

  private:
    GridShape Shape(int elements) const;

    GridGroupStyle style_;
};

}  // namespace grindle
