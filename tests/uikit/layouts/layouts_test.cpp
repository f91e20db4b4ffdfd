/*
 * Builds small UI trees from JSON, changes a size, a tab or the window, and compares the sizes,
 * scales and cells that the layouts derive from it. Each test shows its own tree through the
 * fixture. Some layouts are read straight after the change, while others are given a frame or some
 * time to pass first. The expected numbers follow from the paddings, offsets and limits written in
 * the JSON.
 */
#include "engine/ui/graphics/ui_image.h"
#include "uikit/layouts/layout_grid_cell_stretch.h"
#include "uikit/layouts/orientation_layout.h"
#include "uikit/layouts/stretchy_tabs_ui.h"
#include "uikit/layouts/stretchy_width.h"
#include "uikit/prototype_fixture.h"

namespace grindle {
namespace {

using LayoutsTest = PrototypeUiTest;

TEST_F(LayoutsTest, AContentFadesInLateAndLeavesAloneWhatOnlyOneLayoutHas) {
    SceneObject& object = Show(R"({"UiRect": {"anchoredPosition": [7, 8]}, "UiImage": {},
        "StretchyContent": {"useAlpha": true, "useScale": true, "usePosition": true,
            "collapsed": {"alpha": 0, "scale": 1}, "expanded": {"alpha": 1, "scale": 3,
                "savedPosition": true, "anchoredPosition": [100, 0]}}})");
    // Alpha stays at 0 for the first half and then runs twice as fast: at 0.75 it is (0.75 - 0.5)
    // * 2 = 0.5. Scale runs evenly from 1 to 3, so 0.75 gives 1 + 0.75 * 2 = 2.5.
    const struct {
        float percent;
        float alpha;
        float scale;
    } kCases[] = {{0.5f, 0, 2}, {0.75f, 0.5f, 2.5f}, {1, 1, 3}};
    for (const auto& [percent, alpha, scale] : kCases) {
        object.Get<StretchyContent>()->SetStretchPercent(percent);
        EXPECT_FLOAT_EQ(object.Get<UiImage>()->Alpha(), alpha) << percent;
        EXPECT_FLOAT_EQ(object.transform.Local().scale.x, scale) << percent;
    }
    // Only the expanded layout has a saved position, so there is nothing to blend it with and the
    // element stays at 7, 8 despite usePosition.
    EXPECT_EQ(object.Get<UiRect>()->AnchoredPosition(), glm::vec2(7, 8));
}

TEST_F(LayoutsTest, AWidthStretchesWhatIsBelowIt) {
    SceneObject& object = Show(R"({"UiRect": {"sizeDelta": [450, 10]},
        "StretchyWidth": {"startWidth": 300, "endWidth": 600},
        "children": {"inside": {"UiRect": {}, "StretchyContent": {}}}})");
    const auto& inside = Part<StretchyContent>(object, "inside");
    engine.RunFrame(0.01);
    // 450 lies halfway between 300 and 600. The 700 set below lies beyond the end and is held at
    // 1, and it reaches the child without another frame.
    EXPECT_FLOAT_EQ(inside.StretchPercent(), 0.5f);
    object.Get<UiRect>()->SetSize(0, 700);
    EXPECT_FLOAT_EQ(inside.StretchPercent(), 1);
}

TEST_F(LayoutsTest, TheChosenOfTwoTabsTakesMostOfTheBar) {
    SceneObject& bar =
        Show(R"({"UiRect": {"sizeDelta": [100, 10]}, "StretchyTabsUI": {}, "children": {
        "buttons": {"children": {"a": {"ButtonSymbol": {}}, "b": {"ButtonSymbol": {}}}},
        "stretchTabs": {"UiRect": {"anchorMin": [0, 0], "anchorMax": [1, 1], "sizeDelta": [0, 0]}, "children": {
            "one": {"UiRect": {"sizeDelta": [0, 0]}, "StretchyContent": {}}, "two": {"UiRect": {"sizeDelta": [0, 0]}}}}}})");
    engine.RunFrame(0.01);
    // The first tab is chosen without a press and gets 70 of the 100 units.
    EXPECT_FLOAT_EQ(Part(bar, "one").Size().x, 70);
    Part<ButtonSymbol>(bar, "b").OnClick({});
    // The widths change over some time, so the check waits 0.4 seconds. The tab "two" has no
    // StretchyContent and is resized all the same.
    Run(0.4);
    EXPECT_FLOAT_EQ(Part(bar, "one").Size().x, 30);
    EXPECT_FLOAT_EQ(Part(bar, "two").Size().x, 70);
    EXPECT_FLOAT_EQ(Part<StretchyContent>(bar, "one").StretchPercent(), 0);
}

TEST_F(LayoutsTest, AnElementStartsWhereItsNeighbourEnds) {
    SceneObject& row = Show(R"({"UiRect": {"sizeDelta": [400, 20]}, "children": {
        "name": {"UiRect": {"anchorMin": [0, 0], "anchorMax": [0, 1], "pivot": [0, 0.5], "sizeDelta": [90, 0]}},
        "rest": {"UiRect": {"anchorMin": [0, 0], "anchorMax": [1, 1], "sizeDelta": [0, 0]},
            "SiblingAlignmentLayout": {"Left": "name", "LeftOffset": 10}}}})");
    engine.RunFrame(0.01);
    // The neighbour ends at 90 and the offset adds 10, so 300 of the 400 units are left. With a
    // neighbour of 190 it is 200.
    EXPECT_FLOAT_EQ(Part(row, "rest").Size().x, 300);
    Part(row, "name").SetSize(0, 190);
    engine.RunFrame(0.01);
    EXPECT_FLOAT_EQ(Part(row, "rest").Size().x, 200);
}

TEST_F(LayoutsTest, CellsFillTheWidthOfTheirGrid) {
    // The padding takes 20 and each gap 10. At 1000 three cells get (980 - 20) / 3 = 320, as four
    // would get just 237.5, less than minWidth. At 600 two would get 285, so there is one. At 5000
    // the count stays at three. A width of 15 is less than the padding and leaves the previous
    // cells as they are, so the order of the cases matters.
    const struct {
        float width;
        int columns;
        float cell;
    } kCases[] = {{1000, 3, 320}, {600, 1, 580}, {5000, 3, 1653.3333f}, {15, 3, 1653.3333f}};
    SceneObject& grid = Show(R"({"UiRect": {"sizeDelta": [10, 10]},
        "GridGroup": {"padding": [15, 5, 0, 0], "spacing": 10}, "LayoutGridCellStretch": {"minWidth": 300}})");
    for (const auto& [width, columns, cell] : kCases) {
        grid.Get<UiRect>()->SetSize(0, width);
        const GridGroupStyle& style = grid.Get<GridGroup>()->Style();
        EXPECT_EQ(style.constraintCount, columns) << width;
        EXPECT_FLOAT_EQ(style.cellSize.x, cell) << width;
    }
}

TEST_F(LayoutsTest, WideAndTallWindowsHaveTheirOwnLayout) {
    const auto hold = [this](glm::ivec2 size) {
        engine.stage.screen.size = size;
        engine.RunFrame(0.01);
        engine.RunFrame(0.01);
    };
    // In landscape the cells share 320 - 20 of padding - 20 for two gaps, which is 280 / 3 each.
    // Portrait names no columns to fit, so the cells go back to originalCellSize.
    SceneObject& both = Show(R"({"UiRect": {"sizeDelta": [300, 100]},
        "OrientationLayout": {"portrait": {"sizeDelta": [50, 60]}, "landscape": {"sizeDelta": [320, 80], "localScale": 2}},
        "GridGroup": {"padding": [10, 10, 0, 0], "spacing": 10},
        "OrientationGridStretch": {"landscape": {"stretchToFitColumns": 3}, "originalCellSize": 77}})");
    SceneObject& tallOnly = Show(R"({"UiRect": {}, "OrientationLayout": {"savedModes": ["Portrait"],
        "portrait": {"sizeDelta": [50, 60]}}})");
    hold({1000, 500});
    EXPECT_EQ(both.Get<UiRect>()->Size(), glm::vec2(320, 80));
    EXPECT_EQ(both.transform.Local().scale.x, 2);
    EXPECT_FLOAT_EQ(both.Get<GridGroup>()->Style().cellSize.x, 280 / 3.0f);
    // Without a saved landscape layout the element keeps the size it had, here the 100 by 100 of a
    // plain UiRect.
    EXPECT_EQ(tallOnly.Get<UiRect>()->Size(), glm::vec2(100));
    hold({500, 1000});
    EXPECT_EQ(both.Get<UiRect>()->Size(), glm::vec2(50, 60));
    EXPECT_EQ(both.Get<GridGroup>()->Style().cellSize, glm::vec2(77));
    EXPECT_EQ(tallOnly.Get<UiRect>()->Size(), glm::vec2(50, 60));
    // A square window counts as landscape. The element that knows just portrait keeps what
    // portrait gave it.
    hold({500, 500});
    EXPECT_EQ(both.Get<UiRect>()->Size(), glm::vec2(320, 80));
    EXPECT_EQ(tallOnly.Get<UiRect>()->Size(), glm::vec2(50, 60));
}

}  // namespace
}  // namespace grindle
