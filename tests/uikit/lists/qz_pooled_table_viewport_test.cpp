/*
 * Fills a scrolling table from a provider that hands out reusable rows, then checks where the rows
 * lie, how many exist and that scrolling does not make them jump. The table asks for a row by
 * index, puts it under the content and returns it through ReleaseObject when it is no longer
 * needed. Higher indices lie further up. The rows differ in height, so positions cannot be had by
 * multiplying an index.
 */
#include "uikit/lists/qz_pooled_table_viewport.h"

#include "uikit/prototype_fixture.h"

namespace grindle {
namespace {

// A list of so many rows, of which every third is higher. Those that come back are used again.
class Rows : public QZPooledTableViewport::DataProvider {
  public:
    Rows(Engine& engine, int count) : engine_(engine), count_(count) {}

    UiRect* GetObjectAtIndex(int index) override {
        // Null tells the table that the list ends here. Such questions are not counted in `asked`.
        if (index < 0 || index >= count_) return nullptr;
        ++asked;
        SceneObject& row = free_.empty() ? engine_.Create("") : *free_.back();
        if (free_.empty()) {
            row.Add<UiRect>();
            row.Add<LayoutItem>();
            ++made;
        } else {
            free_.pop_back();
        }
        row.name = std::to_string(index);
        // Rows 0, 3, 6 and so on are 90 high, the others 40. With the gap of 10 after each, three
        // rows take 200 units.
        row.Get<LayoutItem>()->SetHint({.preferred = {0, index % 3 == 0 ? 90.0f : 40.0f}});
        return row.Get<UiRect>();
    }
    void ReleaseObject(SceneObject& row) override {
        // The row leaves the content but is not destroyed. It waits in free_ until it gets another
        // index.
        row.SetParent(nullptr);
        free_.push_back(&row);
    }
    int made = 0;
    int asked = 0;  // how often for a row that there is

  private:
    Engine& engine_;
    int count_;
    std::vector<SceneObject*> free_;
};

class PooledTableTest : public PrototypeUiTest {
  protected:
    // The window is 400 units high.
    SceneObject& list = Show(R"({"UiRect": {"sizeDelta": [300, 400]}, "ScrollView": {},
        "QZPooledTableViewport": {"padding": 10}, "children": {"content": {
            "UiRect": {"anchorMin": [0, 1], "anchorMax": [1, 1], "sizeDelta": [0, 0]}}}})");
    // The table and the content are found through `list`, which must therefore be declared before
    // them.
    QZPooledTableViewport& table = *list.Get<QZPooledTableViewport>();
    SceneObject& content = *list.FindInChildren("content");

    std::string Drawn() const {
        std::string rows;
        for (const SceneObject* row : content.Children()) rows += row->name + " ";
        return rows;
    }
    // The height of a row in the world.
    float HeightOf(const std::string& row) const {
        const SceneObject* object = content.FindInChildren(row);
        // A row that is not drawn gets a height far below everything, which callers recognise by
        // comparing with -1e5.
        return object ? object->transform.Position().y : -1e6f;
    }
};

TEST_F(PooledTableTest, FillsForwardsFirst) {
    Rows ten(engine, 10);
    table.Populate(&ten, 5);
    table.PrePopulateNow(3);
    EXPECT_EQ(Drawn(), "5 6 7 ");
    Rows three(engine, 3);
    table.Populate(&three, 1);
    // Four rows are asked for but three exist: from 1 it goes forwards to 2, meets the end and
    // turns back for 0. The names come in the order of the children, not of their places.
    table.PrePopulateNow(4);
    EXPECT_EQ(Drawn(), "1 2 0 ");
    table.RemoveAll();
    EXPECT_FALSE(table.IsAtTop());
}

TEST_F(PooledTableTest, RowsLieAboveEachOtherAndTheNewestOnTop) {
    Rows rows(engine, 4);
    table.Populate(&rows, 0);
    table.PrePopulateNow(4);
    Run(1);
    // The list is 400 high and this takes its position as the middle, so 200 above it is the upper
    // edge. Row 3 is 90 high and has its middle at 10 of padding + 45; row 2 follows after another
    // gap of 10.
    const float top = list.transform.Position().y + 200;
    EXPECT_NEAR(HeightOf("3"), top - 10 - 45, 0.5f);
    EXPECT_NEAR(HeightOf("2"), top - 10 - 90 - 10 - 20, 0.5f);
    EXPECT_NEAR(HeightOf("0"), top - 10 - 90 - 10 - 40 - 10 - 40 - 10 - 45, 0.5f);
    EXPECT_TRUE(table.IsAtTop());
}

TEST_F(PooledTableTest, OnlyWhatIsNearExistsAndNothingJumps) {
    Rows rows(engine, 10000);
    table.Populate(&rows, 9999);
    table.PrePopulateNow(20);
    Run(1);
    EXPECT_NEAR(HeightOf("9999"), list.transform.Position().y + 200 - 55, 1);
    auto& scroll = *list.Get<ScrollView>();
    std::string seen = "9990";
    // Each turn of the wheel moves the list by 60 units, so 400 turns make 24000. At 200 units for
    // three rows that is about 360 rows, which ends well below 9700.
    for (int i = 0; i < 400; ++i) {
        // Whatever is drawn near the middle moves by just what the wheel turned.
        const float before = HeightOf(seen);
        scroll.OnWheel({0, -1});
        engine.RunFrame(0.02);
        if (HeightOf(seen) > -1e5f) {
            ASSERT_NEAR(HeightOf(seen), before + 60, 0.6f) << i;
        }
        for (const SceneObject* row : content.Children()) {
            // A row near the middle is followed next, as it is likely to be still drawn after the
            // coming step.
            if (std::abs(row->transform.Position().y - 250) < 60) seen = row->name;
        }
        ASSERT_LT(table.DrawnCellsCount(), 32u);
    }
    EXPECT_LT(std::stoi(seen), 9700);
    // Hundreds of rows have passed, but fewer than 40 objects were made for them.
    EXPECT_LT(rows.made, 40);
    table.ScrollToTop(0.3f);
    Run(25);
    EXPECT_TRUE(table.IsAtTop());
}

// The list is dragged without a swing at the end, which would carry it on.
TEST_F(PooledTableTest, ASlowFingerReachesWhatIsFarAway) {
    Rows rows(engine, 200);
    table.Populate(&rows, 199);
    table.PrePopulateNow(12);
    Run(1);
    auto& scroll = *list.Get<ScrollView>();
    for (int drag = 0; drag < 8; ++drag) {
        scroll.OnDragBegin({});
        for (int i = 0; i < 60; ++i) {
            // The finger moves for 35 frames and then rests for 25. Eight drags of 35 * 10 units
            // make 2800.
            if (i < 35) scroll.OnDrag({.position = {150, 300}, .moved = {0, 10}});
            engine.RunFrame(0.02);
        }
        scroll.StopMoving();
        scroll.OnDragEnd({});
        Run(1);
    }
    // The list is moved by 2800 units, of which three rows take 200.
    const float top = list.transform.Position().y + 200;
    // 2800 / 200 * 3 = 42 rows, and 199 - 42 = 157.
    EXPECT_NEAR(HeightOf("157"), top, 100) << Drawn();
}

// A row that goes would be wanted again at once.
TEST_F(PooledTableTest, AListAtRestTakesAndGivesBackNothing) {
    Rows rows(engine, 100);
    auto& scroll = *list.Get<ScrollView>();
    // The 40 places lie 0.2 turns or 12 units apart, so the edge of the window falls on many
    // different parts of a row.
    for (int place = 0; place < 40; ++place) {
        table.Populate(&rows, 99);
        table.PrePopulateNow(20);
        scroll.OnWheel({0, -0.2f * static_cast<float>(place)});
        Run(1);
        // After a second of settling, neither the number of rows nor that of questions may change.
        // Equal rows alone would not show one that is given back and fetched again.
        const int asked = rows.asked;
        const size_t drawn = table.DrawnCellsCount();
        Run(0.5);
        ASSERT_EQ(table.DrawnCellsCount(), drawn) << place;
        ASSERT_EQ(rows.asked, asked) << place;
    }
}

}  // namespace
}  // namespace grindle
