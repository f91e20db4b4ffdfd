/*
 * Sets the engine up once, then either shows it in a window in real time or runs it in fixed steps
 * and writes a picture. Both ways draw the stage at the game time that the frames have reached.
 * The engine keeps pointers to the font and the icons; locals are destroyed in reverse order, so
 * both outlive it.
 */
#include "engine/sample/run_sample.h"

#include <algorithm>
#include <chrono>
#include <cmath>

#include "engine/audio/audio_device.h"
#include "engine/frame/engine.h"
#include "engine/render/stage/stage_painter.h"
#include "engine/sample/sample_hud.h"
#include "engine/sample/sample_scene.h"
#include "engine/window/window.h"
#include "foundation/platform/packed_resources.h"

namespace grindle {
namespace {

bool AskedToEnd(Window& window) {
    // Takes the waiting events at once; those that do not end the run are dropped.
    std::vector<WindowEvent> events;
    window.Poll(events);
    return std::any_of(events.begin(), events.end(), [](const WindowEvent& event) {
        return event.kind == WindowEvent::Kind::Quit ||
               (event.kind == WindowEvent::Kind::KeyDown && event.key == Key::Escape);
    });
}

void Show(Window& window, Engine& engine, StagePainter& painter) {
    // Lives as long as the loop; taking a picture creates no audio device.
    const AudioDevice speakers(engine.audio);
    using Clock = std::chrono::steady_clock;
    Clock::time_point last = Clock::now();
    while (!AskedToEnd(window)) {
        const Clock::time_point now = Clock::now();
        const double passed = std::chrono::duration<double>(now - last).count();
        last = now;
        engine.stage.screen = window.GetScreen();
        // After a pause of 2 seconds the scene moves on by only 0.1, not in one large leap.
        engine.RunFrame(std::min(passed, 0.1));
        painter.Draw(engine.stage, static_cast<float>(engine.time.game));
        window.Present();
    }
}

// The steps are always the same, so that the same seconds give the same picture.
void TakePicture(const SampleRun& run, Engine& engine, StagePainter& painter) {
    constexpr double kFrame = 1 / 60.0;
    // 1 second gives 60 steps; rounding makes up for the inexact 1 / 60, and 0 draws the scene
    // without a step.
    for (int i = 0; i < std::lround(run.after / kFrame); ++i) engine.RunFrame(kFrame);
    painter.Draw(engine.stage, static_cast<float>(engine.time.game));
    WritePng(painter.GetRenderer().Read(), run.screenshot);
}

}  // namespace

void RunSample(const SampleRun& run) {
    const bool picture = !run.screenshot.empty();
    Window window({.title = "Grindle", .size = run.size, .offscreen = picture, .samples = 4});
    const PackedResources resources;
    const Font font(resources.Read("fonts/Lato-Black").value());
    StagePainter painter(font);
    SampleContent content(resources);
    Engine engine;
    engine.stage.screen = window.GetScreen();
    engine.ui.font = &font;
    engine.ui.icons = &content.Icons();
    engine.audio.SetBook(content.Sounds());
    // The scene is an argument of the HUD, so it is built first.
    BuildSampleHud(engine, content, BuildSampleScene(engine, content));
    if (picture) {
        TakePicture(run, engine, painter);
    } else {
        Show(window, engine, painter);
    }
}

}  // namespace grindle
