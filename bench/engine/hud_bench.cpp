/*
 * Times a frame of a HUD in which a chosen part of the elements changes. The elements are made
 * once on one canvas and kept in a list for each kind. Each round then changes the first few of
 * each list, runs the engine and sends the overlay into an emptied batch.
 */
#include <benchmark/benchmark.h>

#include "engine/frame/engine.h"
#include "engine/render/sprites/sprite_batch.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"
#include "foundation/platform/packed_resources.h"

namespace grindle {
namespace {

// A HUD of 300 elements: boxes, texts and cooldowns. So many of each change in every frame.
void BM_Hud(benchmark::State& state) {
    // Counts elements of each kind, so 10 changes 30 of the 300. It must not exceed 100, the
    // length of each list.
    const auto changing = static_cast<size_t>(state.range(0));
    const PackedResources resources;
    const Font font(resources.Read("fonts/Lato-Black").value());
    SpriteAtlas atlas(font);
    SpriteBatch batch(atlas);
    Engine engine;
    engine.ui.font = &font;
    SceneObject& canvas = engine.Create("canvas");
    canvas.Add<UiRect>();
    canvas.Add<Canvas>();

    std::vector<UiImage*> boxes, cooldowns;
    std::vector<Label*> labels;
    // T follows from the list that is passed, so the list decides which component the new object
    // gets.
    const auto add = [&]<class T>(std::vector<T*>& all, glm::vec2 place, glm::vec2 size) {
        SceneObject& object = engine.Create("element", &canvas);
        object.Add<UiRect>().Place({.anchoredPosition = place, .sizeDelta = size});
        all.push_back(&object.Add<T>());
    };
    for (int i = 0; i < 100; ++i) {
        // Element 37 is in column 7 and row 3: x = 875 - 560 = 315, y = 210 - 320 = -110.
        const glm::vec2 place(i % 10 * 125 - 560, i / 10 * 70 - 320);
        add(boxes, place, {90, 28});
        add(labels, place, {90, 28});
        add(cooldowns, place + glm::vec2(60, 0), {20, 20});
        boxes.back()->SetShape({.corner = 6, .borderWidth = 2});
        labels.back()->SetText("Player");
        cooldowns.back()->SetShape({.round = true});
        cooldowns.back()->SetFill({.method = FillMethod::Radial});
    }
    int frame = 0;
    for (auto _ : state) {
        ++frame;
        for (size_t i = 0; i < changing; ++i) {
            // Odd and even frames take different values, so that each frame after the first brings
            // a real change.
            boxes[i]->SetAlpha(frame % 2 ? 1 : 0.5f);
            labels[i]->SetText(frame % 2 ? "Player" : "Winner");
            // The fill climbs from 0 to 0.99 and starts again every 100 frames.
            cooldowns[i]->SetFillAmount(static_cast<float>(frame % 100) / 100);
        }
        engine.RunFrame(1 / 60.0);
        batch.Clear();
        engine.stage.overlay.Dispatch(batch);
        benchmark::DoNotOptimize(batch.Vertices().data());
    }
}
BENCHMARK(BM_Hud)->Arg(0)->Arg(10)->Arg(100)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace grindle
