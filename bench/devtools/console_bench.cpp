/*
 * Times a single log call, and then a whole frame with the developer console open over a long log.
 * LogInto writes the same kind of record for both. ConsoleFrame fills the log, shows the console
 * and lets it settle before timing, and then each round logs one more record, runs a frame and
 * draws the overlay.
 */
#include <benchmark/benchmark.h>

#include "devtools/console/wendle_console.h"
#include "devtools/gui/dev_gui.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/render/sprites/sprite_batch.h"
#include "engine/services/device.h"
#include "foundation/logging/wendle_logger.h"
#include "foundation/platform/packed_resources.h"

namespace grindle {
namespace {

void LogInto(WendleLogger& logger, int number) {
    // The pieces mix texts with a number, so each record differs from the last. The array lives
    // until Log returns.
    const LogValue pieces[] = {
        "Cannot reach", std::string("match.example"),
        "after",        number,
        "tries:",       "the connection was lost, and nobody knows why; the player has been told"};
    logger.Log({LogLevel::Info, "comms", {}, pieces});
}

void LogCall(benchmark::State& state) {
    WendleLogger logger(5000);
    int number = 0;
    for (auto _ : state) LogInto(logger, ++number);
}
BENCHMARK(LogCall);

// The console with as many long records as developers keep, once at the newest, once far up.
void ConsoleFrame(benchmark::State& state) {
    const PackedResources resources;
    const Font font(resources.Read("fonts/Lato-Black").value());
    SpriteAtlas atlas(font);
    SpriteBatch batch(atlas);
    RecordedDevice device;
    Engine engine;
    engine.ui.font = &font;
    // Declared after the engine, device and resources that are bound into it, so it is destroyed
    // before them.
    Container app;
    app.BindInstance(engine);
    app.BindInstance<Device>(device);
    app.BindInstance<const ResourceStore>(resources);
    app.BindSingle<DevGui>();
    app.BindSingle<WendleConsole>();
    auto& console = app.Get<WendleConsole>();
    WendleLogger& logger = *WendleLogger::Instance();
    for (int i = 0; i < 5000; ++i) LogInto(logger, i);
    console.SetVisible(true);
    engine.RunFrame(0.016);
    // With argument 1 the pointer is moved before the wheel turns, as both events are queued in
    // that order.
    if (state.range(0)) {
        engine.input.incoming.push_back(
            {.kind = WindowEvent::Kind::PointerMove, .position = {600, 300}});
        engine.input.incoming.push_back({.kind = WindowEvent::Kind::Wheel, .position = {0, 1000}});
    }
    // These frames take in the queued events, so that the jump up the list is not timed.
    for (int i = 0; i < 5; ++i) engine.RunFrame(0.016);
    int number = 0;
    for (auto _ : state) {
        LogInto(logger, ++number);
        engine.RunFrame(0.016);
        batch.Clear();
        engine.stage.overlay.Dispatch(batch);
    }
}
BENCHMARK(ConsoleFrame)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace grindle
