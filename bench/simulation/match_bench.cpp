/*
 * Times whole matches, from building the world to its end, and reports the frames played per
 * second. The config is loaded once and shared by all matches.
 */
#include <benchmark/benchmark.h>

#include "app/config/config.h"
#include "config/transfer/match.h"
#include "foundation/platform/packed_resources.h"
#include "simulation/core/world.h"
#include "simulation/core/world_components_installer.h"
#include "simulation/core/world_setup.h"
#include "simulation/io/frame_input.h"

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
        setupTO.level_id = "scrapyard";
        // Each match gets its own seed, starting at 1, so the rounds are not one match repeated
        // while every run plays the same series.
        setupTO.seed = ++seed;
        WorldSetup setup(&setupTO, &config.Game.Cache());
        setup.LogErrorHandler = [](const std::string&) {};
        GameWorld world(setup);
        WorldComponentsInstaller::AddComponentsTo(world);
        while (!world.HasEnded()) {
            // No input is passed, so the match has to reach its end by itself.
            ApplyFrame(*world.IO, world.Frame() + 1, {});
        }
        frames += world.Frame();
    }
    state.SetItemsProcessed(frames);
}
BENCHMARK(PlayMatch)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace grindle
