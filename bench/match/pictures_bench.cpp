// What a picture of a match takes. 60 a second are 16.6 ms each.
#include <benchmark/benchmark.h>

#include "engine/render/stage/stage_painter.h"
#include "engine/window/window.h"
#include "main/program/game_program.h"
#include "main/program/match_setup.h"
#include "match/level_loader.h"
#include "match/level_scene.h"
#include "match/runtime/world_sceno_runner.h"
#include "simulation/core/world.h"
#include "worldview/replay/instant_replay_manager.h"

namespace grindle {
namespace {

class SeenMatch {
  public:
    explicit SeenMatch(const char* level) {
        game_.engine.stage.screen = window_.GetScreen();
        const auto setup = MakeSetup(level, 5);
        game_.Matchmaking().CreateRoom({.setup = setup, .offlineMode = true});
        game_.Matchmaking().FrameSync()->InitSync([](auto&&...) {});
        auto& levels = game_.scopes.App()->Get<LevelLoader>();
        levels.Load(levels.Prepare(setup));
        game_.engine.RunFrame(0);
    }
    LevelScene& Match() { return *game_.engine.scenes.FindFirst<LevelScene>(); }
    void Play() { Match().Player().Want(*Match().Player().Characters()[0]); }
    // Reading the picture waits for it and copies it, as a display on software OpenGL does.
    void Picture() {
        game_.engine.RunFrame(kFrame);
        painter_.Draw(game_.engine.stage, static_cast<float>(game_.engine.time.game));
        benchmark::DoNotOptimize(painter_.GetRenderer().Read());
    }
    template <class Condition>
    void RunUntil(Condition condition) {
        constexpr int kMost = 300 * 60;
        for (int i = 0; i < kMost && !condition(); ++i) game_.engine.RunFrame(kFrame);
        for (int i = 0; i < 10; ++i) Picture();  // what is drawn for the first time
    }
    bool Replays() {
        return Match().Services().Get<InstantReplayManager>().ReplayingVictimEntityView();
    }

  private:
    static constexpr double kFrame = 1 / 60.0;
    GameProgram game_{{.account = "bench"}, {}};
    // Edges are not smoothed, as is usual without a graphics card.
    const Window window_{{.size = {1280, 720}, .offscreen = true}};
    StagePainter painter_{game_.font};
};

// On a busy machine only the work of all processors together says something.
void AsItIsFelt(benchmark::internal::Benchmark* picture) {
    picture->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
}

void BM_Match(benchmark::State& state, const char* level) {
    SeenMatch seen(level);
    seen.Play();
    seen.RunUntil([&] { return seen.Match().World().Time() > 25; });
    for (auto _ : state) seen.Picture();
}
BENCHMARK_CAPTURE(BM_Match, Scrapyard, "scrapyard")->Apply(AsItIsFelt);
BENCHMARK_CAPTURE(BM_Match, Clockworks, "clockworks")->Apply(AsItIsFelt);
BENCHMARK_CAPTURE(BM_Match, LongRail, "long-rail")->Apply(AsItIsFelt);
BENCHMARK_CAPTURE(BM_Match, Millpond, "millpond")->Apply(AsItIsFelt);
BENCHMARK_CAPTURE(BM_Match, Ring, "ring")->Apply(AsItIsFelt);

// The replay of a death, to be compared with the fight before it, in the same arena.
void BM_DeathReplay(benchmark::State& state) {
    SeenMatch seen("scrapyard");
    seen.Play();
    for (auto _ : state) {
        if (!seen.Replays()) {
            state.PauseTiming();
            seen.RunUntil([&] { return seen.Replays(); });
            for (int i = 0; i < 30; ++i) seen.Picture();  // the cut
            state.ResumeTiming();
        }
        seen.Picture();
    }
}
BENCHMARK(BM_DeathReplay)->Apply(AsItIsFelt);

void BM_HeroStage(benchmark::State& state) {
    SeenMatch seen("scrapyard");
    seen.RunUntil([&] { return seen.Match().World().Time() > 5; });
    for (auto _ : state) seen.Picture();
}
BENCHMARK(BM_HeroStage)->Apply(AsItIsFelt);

void BM_Ending(benchmark::State& state) {
    SeenMatch seen("scrapyard");
    seen.Play();
    seen.RunUntil([&] { return seen.Match().World().Time() > 15; });
    seen.Match().World().End();
    int pictures = 0;
    seen.RunUntil([&] { return ++pictures > 10 * 60; });
    for (auto _ : state) seen.Picture();
}
BENCHMARK(BM_Ending)->Apply(AsItIsFelt);

}  // namespace
}  // namespace grindle
