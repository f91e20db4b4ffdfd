/*
 * Times gear lookups by id in a config of 1,000 gears, whose indexes are built once before the
 * timed loop.
 */
#include <benchmark/benchmark.h>

#include "config/gameplay/gear.h"
#include "config/root/game_config.h"

namespace grindle {
namespace {

// Ids as designers give them: in groups, with gaps.
uint32_t IdOf(uint32_t index) {
    // Index 45 becomes 2005: two full groups of 20 give 2000, and the remainder is 5.
    return index / 20 * 1000 + index % 20;
}

void LookUpGear(benchmark::State& state) {
    constexpr uint32_t kCount = 1000;
    GameConfig config;
    for (uint32_t i = 0; i < kCount; ++i) {
        GearTemplate gear;
        gear.id = IdOf(i);
        config.gears.push_back(gear);
    }
    config.BuildIndexes();
    uint32_t index = 0;
    for (auto _ : state) {
        index = (index * 5 + 1) % kCount;
        benchmark::DoNotOptimize(config.GetGearById(IdOf(index)));
    }
}
BENCHMARK(LookUpGear);

}  // namespace
}  // namespace grindle
