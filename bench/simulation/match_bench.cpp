#include <benchmark/benchmark.h>

#include "app/config/config.h"
#include "config/transfer/match.h"
#include "foundation/platform/packed_resources.h"
#include "simulation/core/world.h"
#include "simulation/core/world_components_installer.h"
#include "simulation/core/world_setup.h"
#include "simulation/io/world_io.h"

namespace grindle {
namespace {

// Whole matches between six bots; the items are frames.
void PlayMatch(benchmark::State& state) {
    const PackedResources resources;
    Config config(resources);
    int64_t frames = 0;
    int seed = 0;
    for (auto _ : state) {
        WorldSetupTO setupTO;
        setupTO.SetRoot(config.Root);
        setupTO.level_id = "scrapyard";
        setupTO.seed = ++seed;
        WorldSetup setup(&setupTO, &config.Game.Cache());
        setup.LogErrorHandler = [](const std::string&) {};
        GameWorld world(setup);
        WorldComponentsInstaller::AddComponentsTo(world);
        while (!world.HasEnded()) {
            world.IO->OnFrameStart(world.Frame() + 1, {});
            world.IO->OnFrameEnd();
        }
        frames += world.Frame();
    }
    state.SetItemsProcessed(frames);
}
BENCHMARK(PlayMatch)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace grindle
