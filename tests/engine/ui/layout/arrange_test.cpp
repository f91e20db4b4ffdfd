/*
 * Checks the arithmetic of layouts on plain numbers, without a scene. Tables of cases cover
 * sharing a row's length among its elements and placing one element across it. Further tests cover
 * the shape of grids and rectangles that hang on anchors.
 */
#include "engine/ui/layout/arrange.h"

#include <gtest/gtest.h>

#include <vector>

#include "engine/ui/layout/placement.h"

namespace grindle {

// GoogleTest finds this through the namespace of LayoutSpan, so it must stay outside the unnamed
// one. A failed case then prints places such as 20+60.
static void PrintTo(const LayoutSpan& span, std::ostream* out) {
    *out << span.start << "+" << span.size;
}

namespace {

// Three elements of at least 10, gladly 20, and the second takes what is left over.
const std::vector<LayoutWish> kThree{{10, 20, 0}, {10, 20, 1}, {10, 20, 0}};
const std::vector<LayoutWish> kStiff{{10, 20, 0}, {10, 20, 0}, {10, 20, 0}};

TEST(Layout, SharesTheRoomOfARow) {
    const LineStyle padded{.before = 5, .after = 15, .spacing = 10};
    const struct {
        const char* name;
        float room;
        const std::vector<LayoutWish>& elements;
        LineStyle style;
        // Spans are start and size. With a room of 45, half way between the minimum of 30 and the
        // preferred 60, each element gets 15. With padding, 130 - 5 - 15 - 2 * 10 leaves 90, so
        // the flexible element grows by 30 to 50.
        std::vector<LayoutSpan> places;
    } cases[] = {
        {"preferred", 60, kThree, {}, {{0, 20}, {20, 20}, {40, 20}}},
        {"between min and preferred", 45, kThree, {}, {{0, 15}, {15, 15}, {30, 15}}},
        {"too little keeps the min", 12, kThree, {}, {{0, 10}, {10, 10}, {20, 10}}},
        {"flexible takes the rest", 100, kThree, {}, {{0, 20}, {20, 60}, {80, 20}}},
        {"padding and spacing", 130, kThree, padded, {{5, 20}, {35, 50}, {95, 20}}},
        {"rest at the end", 100, kStiff, {}, {{0, 20}, {20, 20}, {40, 20}}},
        {"rest around", 100, kStiff, {.align = 0.5f}, {{20, 20}, {40, 20}, {60, 20}}},
        {"rest spread", 120, kStiff, {.spread = true}, {{0, 40}, {40, 40}, {80, 40}}},
        {"own sizes", 100, kThree, {.align = 1, .resize = false}, {{40, 20}, {60, 20}, {80, 20}}},
        {"own sizes spread",
         120,
         kThree,
         {.align = 0.5f, .resize = false, .spread = true},
         {{10, 20}, {50, 20}, {90, 20}}},
    };
    for (const auto& test : cases) {
        std::vector<LayoutSpan> places(3);
        ArrangeAlong(test.room, test.elements, test.style, places);
        EXPECT_EQ(places, test.places) << test.name;
    }
    // Along the row, padding and two gaps add 40 to the sums 30 and 60. Across it, only the
    // padding of 20 is added to the largest element. An empty row has no gaps to count.
    EXPECT_EQ(WishAlong(kThree, padded), (LayoutWish{70, 100, 1}));
    EXPECT_EQ(WishAcross(kThree, padded), (LayoutWish{30, 40, 1}));
    EXPECT_EQ(WishAlong({}, padded), (LayoutWish{20, 20, 0}));
}

TEST(Layout, PlacesElementsAcrossARow) {
    const struct {
        const char* name;
        LayoutWish element;
        LineStyle style;
        // The minimum wins over the room: 150 centred in 100 begins at -25 and sticks out on both
        // sides.
        LayoutSpan place;
    } cases[] = {
        {"preferred, centred", {10, 20, 0}, {.align = 0.5f}, {40, 20}},
        {"flexible fills", {10, 20, 1}, {.before = 10, .after = 20}, {10, 70}},
        {"spread fills", {10, 20, 0}, {.spread = true}, {0, 100}},
        {"not beyond the room", {10, 300, 0}, {}, {0, 100}},
        {"not below the min", {150, 20, 0}, {.align = 0.5f}, {-25, 150}},
        {"own size", {10, 300, 0}, {.resize = false}, {0, 300}},
    };
    for (const auto& test : cases) {
        EXPECT_EQ(ArrangeAcross(100, test.element, test.style), test.place) << test.name;
    }
}

TEST(Layout, ShapesGrids) {
    const auto shape = [](int elements, GridConstraint constraint, int count, float width) {
        const GridShape made = ShapeOfGrid(elements, constraint, count, width, 320, 10);
        return std::pair(made.columns, made.rows);
    };
    const GridConstraint flexible = GridConstraint::Flexible;
    // Three columns of 320 with two gaps of 10 need exactly 980, so one unit less gives two
    // columns and a fourth row. There is always at least one column, even without room or
    // elements.
    EXPECT_EQ(shape(7, flexible, 0, 980), std::pair(3, 3));
    EXPECT_EQ(shape(7, flexible, 0, 979), std::pair(2, 4));
    EXPECT_EQ(shape(7, flexible, 0, 5), std::pair(1, 7));
    EXPECT_EQ(shape(7, GridConstraint::FixedColumnCount, 2, 0), std::pair(2, 4));
    EXPECT_EQ(shape(7, GridConstraint::FixedRowCount, 2, 0), std::pair(4, 2));
    EXPECT_EQ(shape(0, GridConstraint::FixedRowCount, 2, 0), std::pair(1, 2));
}

TEST(Layout, PlacesRectanglesByAnchors) {
    const glm::vec2 parent(400, 200);
    Placement fixed{.pivot = {0, 1}, .anchoredPosition = {10, -20}, .sizeDelta = {80, 40}};
    EXPECT_EQ(fixed.Size(parent), glm::vec2(80, 40));
    // Without anchors of its own the rectangle hangs on the parent's centre: 200 + 10 and 100 -
    // 20.
    EXPECT_EQ(fixed.PivotPoint(parent), glm::vec2(210, 80));

    Placement stretched{.anchorMin = {0, 0}, .anchorMax = {1, 1}};
    stretched.SetOffsetMin({10, 40});
    stretched.SetOffsetMax({-20, -30});
    // The size is what the offsets leave of the parent, 400 - 10 - 20 by 200 - 40 - 30. The pivot
    // is in the middle of that, at 10 + 185 and 40 + 65.
    EXPECT_EQ(stretched.Size(parent), glm::vec2(370, 130));
    EXPECT_EQ(stretched.OffsetMin(), glm::vec2(10, 40));
    EXPECT_EQ(stretched.PivotPoint(parent), glm::vec2(195, 105));

    // Offsets move one corner and leave the other, whatever the pivot.
    fixed.SetOffsetMin({-10, -100});
    EXPECT_EQ(fixed.OffsetMax(), glm::vec2(90, -20));
    EXPECT_EQ(fixed.sizeDelta, glm::vec2(100, 80));
}

}  // namespace
}  // namespace grindle
