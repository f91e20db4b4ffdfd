#include <benchmark/benchmark.h>

#include "config/meta/gacha.h"
#include "config/rules/ui_measures.h"
#include "engine/window/window.h"
#include "gameui/boxes/open_box.h"
#include "gameui/trophies/divisions_dialog.h"
#include "meta/economy/gacha_boxes_system.h"
#include "tour/tour_stage.h"

namespace grindle {
namespace {

constexpr glm::ivec2 kSize{1280, 720};

// A whole frame. Reading the picture waits for it, as a display on software OpenGL does.
class Screen {
  public:
    explicit Screen(GameProgram& program) : engine_(program.engine), painter_(program.font) {
        engine_.stage.screen.size = kSize;
    }
    void Frame() {
        engine_.RunFrame(1 / 60.0);
        painter_.Draw(engine_.stage, static_cast<float>(engine_.time.game));
        benchmark::DoNotOptimize(painter_.GetRenderer().Read());
    }

  private:
    Engine& engine_;
    const Window window_{{.size = kSize, .offscreen = true, .samples = 4}};
    StagePainter painter_;
};

// The one frame in which the trophy road is made, laid out and first seen, with all heroes on it.
void BM_TrophyRoadOpens(benchmark::State& state) {
    TourStage stage(kSize);
    Screen screen(stage.program);
    const PlayerProfile& profile = stage.SignIn(TourData::Most);
    const ScenoAsset* road = MenuDialogsOf(profile.Config()).divisionsDialog();
    for (auto _ : state) {
        stage.Ui().AddDialogPrototypeFromAsset<DivisionsDialog>(road)->PopulateStatic(4321);
        screen.Frame();
        state.PauseTiming();
        stage.Ui().Dialogs().CloseAllDialogs();
        stage.Run(1);
        state.ResumeTiming();
    }
}
BENCHMARK(BM_TrophyRoadOpens)->Unit(benchmark::kMillisecond);

// A box that waits for a tap, with its light and the glow. 60 pictures a second are 16.6 ms.
void BM_FrameOfABox(benchmark::State& state) {
    TourStage stage(kSize);
    Screen screen(stage.program);
    PlayerProfile& profile = stage.SignIn(TourData::Most);
    const GachaBoxTemplate& box = *profile.Config().GetGachaBoxeById("steel-box");
    const auto contents = std::make_shared<RewardingGroup>(profile);
    GachaBoxesSystem::ClaimGachBox(box, nullptr, *contents);
    OpenBox(stage.Ui(), stage.Session().Get<GameConfigHandle>(), box, contents);
    stage.Run(1.5);
    for (auto _ : state) screen.Frame();
}
BENCHMARK(BM_FrameOfABox)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace grindle
