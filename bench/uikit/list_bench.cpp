/*
 * Times a frame of a scrolled list, with 100 and with 10,000 rows, to show what the length of the
 * list costs. Rows hands row objects to the table and takes them back for reuse. The loop turns
 * the wheel and runs the engine.
 */
#include <benchmark/benchmark.h>

#include "engine/frame/engine.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/layout/layout_item.h"
#include "uikit/lists/qz_pooled_table_viewport.h"

namespace grindle {
namespace {

class Rows : public QZPooledTableViewport::DataProvider {
  public:
    Rows(Engine& engine, int count) : engine_(engine), count_(count) {}

    UiRect* GetObjectAtIndex(int index) override {
        // Null tells the table that there is no such row, on either side of the list.
        if (index < 0 || index >= count_) return nullptr;
        // A row is made only when none is free, so there are never more objects than were in use
        // at one time.
        if (free_.empty()) {
            SceneObject& row = engine_.Create("row");
            row.Add<UiRect>();
            row.Add<LayoutItem>().SetHint({.preferred = {0, 40}});
            free_.push_back(&row);
        }
        SceneObject* row = free_.back();
        free_.pop_back();
        return row->Get<UiRect>();
    }
    // The row is kept, not destroyed, and the last one returned is the first to be handed out
    // again.
    void ReleaseObject(SceneObject& row) override { free_.push_back(&row); }

  private:
    Engine& engine_;
    const int count_;
    std::vector<SceneObject*> free_;
};

// A frame in which a list of so many rows is scrolled, there and back.
void BM_ScrollingList(benchmark::State& state) {
    const auto count = static_cast<int>(state.range(0));
    Engine engine;
    SceneObject& canvas = engine.Create("canvas");
    canvas.Add<UiRect>();
    canvas.Add<Canvas>();
    SceneObject& list = engine.Create("list", &canvas);
    list.Add<UiRect>().SetSizeDelta({300, 600});
    SceneObject& content = engine.Create("content", &list);
    auto& scroll = list.Add<ScrollView>();
    scroll.content = &content.Add<UiRect>();
    auto& table = list.Add<QZPooledTableViewport>();
    Rows rows(engine, count);
    // Starting in the middle leaves room to scroll both ways.
    table.Populate(&rows, count / 2);
    table.PrePopulateNow(40);
    int frame = 0;
    for (auto _ : state) {
        // Of every 60 frames, 30 scroll one way and 30 the other, so the list swings about its
        // start and does not run to an end.
        scroll.OnWheel({0, ++frame % 60 < 30 ? 0.5f : -0.5f});
        engine.RunFrame(1 / 60.0);
    }
}
BENCHMARK(BM_ScrollingList)->Arg(100)->Arg(10000);

}  // namespace
}  // namespace grindle
