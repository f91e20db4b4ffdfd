/*
 * Runs a scene of moving, drawing and sounding parts and counts heap calls. The first 200 frames
 * let storage grow to the size it needs; the next 200 must not touch the heap. Each frame advances
 * the engine by a sixtieth of a second and then draws the overlay into a batch that is reused.
 */
#include "engine/animation/animator.h"
#include "engine/tweens/properties.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/events/event_system.h"
#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"
#include "engine/ui/support/ui_test.h"
#include "support/heap_calls.h"

namespace grindle {
namespace {

using SteadyFrameTest = UiTest;

// A moment of a match on which nothing comes or goes: heroes move, bars fill, a panel swings, music
// plays and the mouse rests on a button.
TEST_F(SteadyFrameTest, AllocatesNothing) {
    SceneObject& hero = engine.Create("hero");
    engine.Create("arm", &hero);
    hero.Add<Animator>().SetController(std::make_shared<AnimatorController>(R"({
        "clips": {"run": {"loop": true, "bones": {"arm": {"turn": [[0, 40, 0, 0], [0.5, -40, 0, 0]]}}}},
        "layers": [{"start": "Run", "states": {"Run": {"clip": "run"}}}]})"));

    canvas->Add<EventSystem>();
    SceneObject& panel = Make(R"({
        "UiRect": {}, "UiImage": {"shape": {"corner": 9}}, "CanvasGroup": {}, "Button": {},
        "children": {"bar": {"UiRect": {}, "UiImage": {}}, "name": {"UiRect": {}, "Label": {"text": "Juno"}}}})");
    // Endless, so that no tween finishes and drops out during the measured frames.
    const Loops forever{Loops::kEndless, LoopType::Yoyo};
    engine.tweens.Start(To(AnglesOf(panel), {0, 0, 20}, {.loops = forever}));
    engine.tweens.Start(To(AlphaOf(*panel.Get<CanvasGroup>()), 0.5f, {.loops = forever}));
    auto* bar = Find(panel, "bar").Get<UiImage>();
    const Property<float> fill = PropertyOf<&UiImage::FillAmount, &UiImage::SetFillAmount>(bar);
    engine.tweens.Start(FromTo(fill, 0, 1, {.loops = forever}));

    engine.audio.SetBook(SoundBook(R"({"hum": {"loop": 1, "tones": [{"notes": "C4"}]}})"));
    engine.audio.Post("hum");

    SpriteAtlas atlas(TestFont());
    SpriteBatch overlay(atlas);
    const auto frame = [&] {
        engine.RunFrame(1 / 60.0);
        // Without this, vertices would pile up from frame to frame, and the growing batch would
        // allocate.
        overlay.Clear();
        engine.stage.overlay.Dispatch(overlay);
    };
    MoveTo({500, 250});
    for (int i = 0; i < 200; ++i) frame();
    const int before = HeapCalls();
    for (int i = 0; i < 200; ++i) frame();
    EXPECT_EQ(HeapCalls() - before, 0);
    // Guards against passing for the wrong reason: a frame that draws nothing might allocate
    // nothing either.
    EXPECT_GT(overlay.Vertices().size(), 40u);
}

}  // namespace
}  // namespace grindle
