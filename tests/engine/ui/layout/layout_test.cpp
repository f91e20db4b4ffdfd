/*
 * Builds small trees of elements from text, lets the engine run frames and compares where the
 * elements land with exact figures. Anchors, groups and fitters share one table of scenes; the
 * later tests change a single scene step by step, so each check there starts from what the steps
 * before it left. Places are read through Where in canvas units from the lower left, while
 * transforms hold screen pixels. The two agree as long as the scale of the canvas is 1, which the
 * last test changes.
 */
#include "engine/ui/layout/layout.h"

#include "engine/ui/graphics/label.h"
#include "engine/ui/layout/fitters.h"
#include "engine/ui/layout/layout_group.h"
#include "engine/ui/support/ui_test.h"

namespace grindle {
namespace {

using LayoutTest = UiTest;

// Where elements end up on a canvas of 1000 by 500, down to the number.
TEST_F(LayoutTest, PlacesElementsExactly) {
    // In the first case the parent covers the lower half of the canvas, 100 narrower, so x runs
    // from 50 to 950 and y from 0 to 250. The corner hangs by its own upper right at (950 - 10,
    // 250 - 20), which puts its lower left at (860, 190). In the row, paddings of 10 and 20 and
    // two gaps of 10 leave 350 of the 400; the fixed 50 and 70 then leave 230 for the flexible
    // one. Inactive and ignored elements take up neither room nor a gap.
    const struct {
        const char* name;
        const char* text;
        // A path below the top element, where an empty one means the top itself, and its place as
        // Where writes it. Columns fill downwards: below an upper edge at 400, a head of 20, a gap
        // of 5 and a row of 60 put the bottom of the row at 315. In the first grid, three cells of
        // 70 with two gaps of 10 need 230 of the 240 between the paddings, so the fourth cell
        // starts a new row. In the second, three cells in two rows make two columns.
        std::vector<std::pair<const char*, const char*>> places;
    } cases[] = {
        {"anchors, pivots and offsets, nested",
         R"({
            "UiRect": {"anchorMin": [0, 0], "anchorMax": [1, 0.5], "sizeDelta": [-100, 0]},
            "children": {
                "corner": {"UiRect": {"anchorMin": [1, 1], "anchorMax": [1, 1], "pivot": [1, 1],
                                      "anchoredPosition": [-10, -20], "sizeDelta": [80, 40]}},
                "bar": {"UiRect": {"anchorMin": [0, 0], "anchorMax": [0.5, 0], "pivot": [0, 0],
                                   "sizeDelta": [0, 30]},
                        "children": {"middle": {"UiRect": {"sizeDelta": [10, 10]}}}}}})",
         {{"corner", "860 190 80 40"}, {"bar", "50 0 450 30"}, {"bar/middle", "270 10 10 10"}}},
        {"scaled around the pivot",
         R"({
            "UiRect": {"sizeDelta": [100, 100], "pivot": [0, 0]}, "scale": 2,
            "children": {"inner": {"UiRect": {"pivot": [0, 0], "sizeDelta": [10, 10]}}}})",
         {{"", "500 250 200 200"}, {"inner", "600 350 20 20"}}},
        {"a row with padding, spacing and one that takes the rest",
         R"({
            "UiRect": {"sizeDelta": [400, 100]},
            "RowGroup": {"padding": [10, 20, 5, 5], "spacing": 10, "spreadHeight": true},
            "children": {
                "first": {"UiRect": {}, "LayoutItem": {"preferred": [50, 20]}},
                "ignored": {"UiRect": {"sizeDelta": [4, 4]}, "LayoutItem": {"ignored": true}},
                "rest": {"UiRect": {}, "LayoutItem": {"flexible": [1, -1]}},
                "off": {"UiRect": {}, "active": false, "LayoutItem": {"preferred": [50, 20]}},
                "last": {"UiRect": {}, "LayoutItem": {"min": [70, 20]}}}})",
         {{"first", "310 205 50 90"},
          {"rest", "370 205 230 90"},
          {"last", "610 205 70 90"},
          {"ignored", "498 248 4 4"}}},
        {"a column of its own sizes, from the top, that fits its content",
         R"({
            "UiRect": {"sizeDelta": [200, 7], "pivot": [0, 1]},
            "ColumnGroup": {"spacing": 10, "align": [0.5, 0], "resizeWidth": false,
                            "resizeHeight": false},
            "ContentFitter": {"height": "Preferred"},
            "children": {"a": {"UiRect": {"sizeDelta": [50, 30]}},
                         "b": {"UiRect": {"sizeDelta": [100, 40]}}}})",
         {{"", "500 170 200 80"}, {"a", "575 220 50 30"}, {"b", "550 170 100 40"}}},
        {"rows in a column: heights depend on what is inside",
         R"({
            "UiRect": {"sizeDelta": [300, 300]},
            "ColumnGroup": {"spacing": 5, "spreadWidth": true},
            "children": {
                "head": {"UiRect": {}, "LayoutItem": {"preferred": [-1, 20]}},
                "row": {"UiRect": {}, "RowGroup": {"spreadWidth": true}, "children": {
                    "a": {"UiRect": {}, "LayoutItem": {"preferred": [-1, 60]}},
                    "b": {"UiRect": {}, "LayoutItem": {"preferred": [-1, 10]}}}}}})",
         {{"row", "350 315 300 60"}, {"row/a", "350 315 150 60"}, {"row/b", "500 365 150 10"}}},
        {"a grid with as many columns as fit",
         R"({
            "UiRect": {"sizeDelta": [250, 300]},
            "GridGroup": {"padding": [5, 5, 10, 0], "spacing": [10, 20], "cellSize": [70, 50]},
            "children": {"a": {"UiRect": {}}, "b": {"UiRect": {}}, "c": {"UiRect": {}},
                         "d": {"UiRect": {}}}})",
         {{"a", "380 340 70 50"}, {"c", "540 340 70 50"}, {"d", "380 270 70 50"}}},
        {"a centred grid with a fixed number of rows",
         R"({
            "UiRect": {"sizeDelta": [300, 300]},
            "GridGroup": {"cellSize": [50, 50], "constraint": "FixedRowCount",
                          "constraintCount": 2, "align": [0.5, 0.5]},
            "children": {"a": {"UiRect": {}}, "b": {"UiRect": {}}, "c": {"UiRect": {}}}})",
         {{"a", "450 250 50 50"}, {"b", "500 250 50 50"}, {"c", "450 200 50 50"}}},
        {"a picture inside of its parent",
         R"({
            "UiRect": {"sizeDelta": [300, 100]},
            "children": {"in": {"UiRect": {}, "AspectFitter": {"mode": "Inside", "ratio": 2}},
                         "around": {"UiRect": {}, "AspectFitter": {"mode": "Around", "ratio": 2}}}})",
         {{"in", "400 200 200 100"}, {"around", "350 175 300 150"}}},
    };
    for (const auto& test : cases) {
        SceneObject& top = Make(test.text);
        // Groups and fitters write their results into the rects during a frame, so the places are
        // read after one.
        engine.RunFrame(0.1);
        for (const auto& [path, place] : test.places) {
            const SceneObject& element = *path ? Find(top, path) : top;
            EXPECT_EQ(Where(element), place) << test.name << ": " << path;
        }
        // The top goes at once, so the next case does not share the canvas with it.
        top.DestroyNow();
    }
}

TEST_F(LayoutTest, FollowsEveryChange) {
    SceneObject& list = Make(R"({
        "UiRect": {"sizeDelta": [200, 0], "pivot": [0.5, 1]},
        "ColumnGroup": {"spreadWidth": true}, "ContentFitter": {"height": "Preferred"},
        "children": {"text": {"UiRect": {}, "Label": {"text": "mmm", "style": {"size": 20}}},
                     "box": {"UiRect": {}, "LayoutItem": {"preferred": [10, 30]}}}})");
    SceneObject& text = Find(list, "text");
    SceneObject& box = Find(list, "box");
    // Each line of text of size 20 is this high. The checks count in lines because the height
    // depends on the font.
    const float line = 20 * TestFont().LineHeight();
    const auto height = [&] { return list.Get<UiRect>()->Size().y; };
    const auto check = [&](float expected, const char* after) {
        // The change made just before each check reaches the list in this frame.
        engine.RunFrame(0.1);
        EXPECT_NEAR(height(), expected, 0.01f) << after;
    };
    check(line + 30, "the start");
    text.Get<Label>()->SetText("mmm mmm mmm mmm mmm mmm mmm");
    // Seven words do not fit into a width of 200. The label breaks into three lines, the column
    // adds the 30 of the box, and the fitter gives the sum to the list.
    check(3 * line + 30, "a longer text");
    // Just the width matters here: the fitter sets the height again in the next frame, so the 0
    // does not last.
    list.Get<UiRect>()->SetSizeDelta({2000, 0});
    check(line + 30, "more room");
    box.SetActive(false);
    check(line, "an element went");
    box.SetActive(true);
    SceneObject& copy = engine.Instantiate(box, &list);
    check(line + 60, "two came");
    // From the upper edge of the list down to the middle of the copy: the line, the 30 of the box
    // and half of the copy's own 30.
    EXPECT_EQ(copy.Get<UiRect>()->AnchoredPosition().y, -line - 45);
    copy.SetSiblingIndex(0);
    check(line + 60, "another order");
    // As the first child it has nothing above it, so half of its own height is left.
    EXPECT_EQ(copy.Get<UiRect>()->AnchoredPosition().y, -15);
    copy.SetParent(canvas);
    check(line + 30, "one moved out");
    box.Destroy();
    check(line, "one was destroyed");

    // The layout can be had at once by whoever cannot wait for the end of the frame.
    text.Get<Label>()->SetText("m\nm");
    // No frame has run since the text changed, so the list still has the height of one line.
    EXPECT_NEAR(height(), line, 0.01f);
    engine.ui.layout.Now(*list.Get<UiRect>());
    EXPECT_NEAR(height(), 2 * line, 0.01f);
}

TEST_F(LayoutTest, MovesWithTheTransformAndTheParent) {
    SceneObject& left = Make(R"({"UiRect": {"anchorMin": [0, 0], "anchorMax": [0, 0],
                                            "pivot": [0, 0], "sizeDelta": [100, 100]}})");
    SceneObject& right = Make(R"({"UiRect": {"anchorMin": [1, 0], "anchorMax": [1, 0],
                                             "pivot": [1, 0], "sizeDelta": [300, 200]}})");
    SceneObject& box = Make(R"({"UiRect": {"anchorMin": [1, 1], "anchorMax": [1, 1],
                                "anchoredPosition": [-5, -5], "sizeDelta": [10, 10]}})",
                            &left);
    UiRect& rect = *box.Get<UiRect>();
    // The anchor is the upper right of the left parent, (100, 100). The offset of -5 puts the
    // middle at (95, 95), and half the size less gives 90. No frame runs in this test: plain rects
    // follow at once.
    EXPECT_EQ(Where(box), "90 90 10 10");
    box.SetParent(&right, false);
    EXPECT_EQ(Where(box), "990 190 10 10") << "keeps its place in the parent";
    box.SetParent(&left, true);
    EXPECT_EQ(Where(box), "990 190 10 10") << "keeps its place on the screen";
    // The middle stays at (995, 195), now measured from the anchor at (100, 100).
    EXPECT_EQ(rect.AnchoredPosition(), glm::vec2(895, 95));

    // This sets where the pivot is in the world; the offset is worked back from it as (50, 60)
    // less the anchor (100, 100).
    box.transform.SetPosition({50, 60, 0});
    EXPECT_EQ(rect.AnchoredPosition(), glm::vec2(-50, -40));
    // The parent grows from its lower left, so the anchor moves to (200, 100). The offset of (-50,
    // -40) stays and the middle comes to (150, 60).
    left.Get<UiRect>()->SetSizeDelta({200, 100});
    EXPECT_EQ(Where(box), "145 55 10 10") << "hangs on the anchor";
}

TEST_F(LayoutTest, ScalesToTheScreen) {
    const struct {
        glm::ivec2 screen;
        // Weighs the ratio of the widths, at 0, against that of the heights, at 1. A screen of
        // 2000 by 400 against the reference of 500 by 400 has ratios of 4 and 1; halfway gives
        // their geometric mean, 2, and not 2.5.
        float match;
        const char* place;  // of an element that covers the canvas
        float scale;
    } cases[] = {
        {{1000, 500}, 0, "0 0 500 250", 2},     {{1000, 500}, 1, "0 0 800 400", 1.25f},
        {{2000, 400}, 0, "0 0 500 100", 4},     {{2000, 400}, 1, "0 0 2000 400", 1},
        {{2000, 400}, 0.5f, "0 0 1000 200", 2},
    };
    canvas->Add<CanvasScaler>().reference = {500, 400};
    SceneObject& all = Make(R"({"UiRect": {"anchorMin": [0, 0], "anchorMax": [1, 1],
                                           "sizeDelta": [0, 0]}})");
    for (const auto& test : cases) {
        engine.stage.screen.size = test.screen;
        canvas->Get<CanvasScaler>()->match = test.match;
        engine.RunFrame(0.1);
        EXPECT_EQ(Where(all), test.place) << test.screen.x << " " << test.match;
        EXPECT_FLOAT_EQ(canvas->Get<Canvas>()->Scale(), test.scale);
        // The transform holds the middle in pixels, whatever the scale, whereas Where divides by
        // the scale.
        EXPECT_EQ(all.transform.Position(), glm::vec3(glm::vec2(test.screen) / 2.0f, 0))
            << "the world of a canvas is the screen";
    }
}

}  // namespace
}  // namespace grindle
