/*
 * Measures what each screen costs in processor time and heap calls, and holds it against a match.
 * PrintTimes measures the match first, then opens each row on the same stage and clears it
 * afterwards. Stopwatch does the timing and owns the window and the painter that all frames are
 * drawn with.
 */
#include "tour/tour_times.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <ctime>

#include "app/signals/scene_signals.h"
#include "config/root/game_config.h"
#include "engine/window/window.h"
#include "match/level_scene.h"
#include "match/runtime/world_sceno_runner.h"
#include "support/heap_calls.h"

namespace grindle {
namespace {

constexpr double kFrame = 1 / 60.0;
constexpr int kSample = 60;  // frames

struct Cost {
    double opening = 0;  // milliseconds
    double steady = 0;
    double heapCalls = 0;  // of a steady frame, drawing aside
};

class Stopwatch {
  public:
    // One sample a pixel is enough where the processor draws: players get no more, either.
    Stopwatch() : window_({.title = "times", .size = kSize, .offscreen = true}) {}

    // The opening cost is the largest of the time that open itself takes and that of each frame in
    // the seconds after it. The steady cost is sampled only when these seconds are over, so they
    // have to outlast what moves while the screen opens.
    Cost Measure(TourStage& stage, const std::function<void()>& open, double seconds) {
        Cost cost;
        stage.painter = &painter_;
        cost.opening = Time(open);
        for (int i = 0; i < std::lround(seconds / kFrame); ++i) {
            cost.opening = std::max(cost.opening, Time([&] { Frame(stage); }));
        }
        std::vector<double> frames;
        const int before = HeapCalls();
        // These frames run without the painter, which keeps its heap calls out of the count: 90
        // calls in 60 frames give 1.5.
        for (int i = 0; i < kSample; ++i) stage.engine.RunFrame(kFrame);
        cost.heapCalls = static_cast<double>(HeapCalls() - before) / kSample;
        for (int i = 0; i < kSample; ++i) frames.push_back(Time([&] { Frame(stage); }));
        // The steady frame is one of the fastest: whatever else the machine does only makes some
        // slower.
        std::ranges::nth_element(frames, frames.begin() + kSample / 10);
        // Index 60 / 10 = 6 is the seventh fastest frame, and nth_element has put the right one
        // there without sorting the others.
        cost.steady = frames[kSample / 10];
        return cost;
    }

    static constexpr glm::ivec2 kSize{1280, 720};

  private:
    void Frame(TourStage& stage) {
        stage.engine.RunFrame(kFrame);
        painter_.Draw(stage.engine.stage, static_cast<float>(stage.engine.time.game));
        painter_.GetRenderer().Read();  // which waits until all is drawn
    }
    // The time of all threads together, so that whatever else the machine does is left out.
    template <class Work>
    static double Time(const Work& work) {
        const std::clock_t start = std::clock();
        work();
        return 1000.0 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
    }

    // Members are built in this order, and the painter takes the font, so the font has to stand
    // before it.
    const Window window_;
    const Font font_{PackedResources().Read("fonts/Lato-Black").value()};
    StagePainter painter_{font_};
};

void OpenMatch(TourStage& stage) {
    stage.SignIn(TourData::Ordinary);
    const LevelTemplate* level = stage.program.config.Game.Data().GetLevelById("scrapyard");
    stage.Session().Get<LoadLevelSignal>().Dispatch(LoginMode::Offline, {.levelTemplate = level},
                                                    nullptr);
    stage.Run(5);
    // The match has to stand by now, as its scene is used without waiting any longer.
    WorldScenoRunner& player = stage.engine.scenes.FindFirst<LevelScene>()->Player();
    player.Want(*player.Characters()[0]);
}

}  // namespace

int PrintTimes(const std::vector<TourRow>& rows) {
    // Declared before the stage, and so destroyed after it: the stage keeps a pointer to the
    // painter in here.
    Stopwatch stopwatch;
    int tooMuch = 0;
    TourStage stage(Stopwatch::kSize);
    const Cost match = stopwatch.Measure(
        stage, [&] { OpenMatch(stage); }, 15);
    stage.Clear();
    std::printf("%-28s %8s %8s %8s\n", "ms of all processors", "opening", "steady", "heap");
    const auto print = [](const std::string& name, const Cost& cost, const char* remark) {
        std::printf("%-28s %8.1f %8.1f %8.1f %s\n", name.c_str(), cost.opening, cost.steady,
                    cost.heapCalls, remark);
        // Each line is out before the next screen is measured, so a run that breaks off still
        // shows what came before.
        std::fflush(stdout);
    };
    print("a match", match, "");
    for (const TourRow& row : rows) {
        const Cost cost = stopwatch.Measure(
            stage, [&] { row.open(stage, TourData::Ordinary); }, row.seconds + 2);
        stage.Clear();
        // With a match at 8 ms, a screen is marked when its steady frame takes over 8 ms or its
        // opening over 24 ms. The opening of the match does not count here, since it takes in the
        // 5 s that OpenMatch runs.
        const bool isSlow = cost.steady > match.steady || cost.opening > 3 * match.steady;
        tooMuch += isSlow;
        print(row.name, cost, isSlow ? "!" : "");
    }
    return tooMuch;
}

}  // namespace grindle
