/*
 * Times one step and one picture of a busy scene, once for each number of samples. Fight builds
 * the scene in its constructor and runs it until it is settled. After that, Step advances the
 * engine and turns the props, and Draw paints the stage and reads the picture back. The HUD is
 * drawn by a handler on the overlay, so it has no call of its own in the loop.
 */
#include <benchmark/benchmark.h>

#include <cmath>

#include "engine/animation/animator.h"
#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "engine/render/palette.h"
#include "engine/render/stage/camera.h"
#include "engine/render/stage/particle_system.h"
#include "engine/render/stage/stage_painter.h"
#include "engine/sample/sample_content.h"
#include "engine/window/window.h"
#include "foundation/platform/packed_resources.h"

namespace grindle {
namespace {

constexpr const char* kProps[] = {"props/crate", "props/barrel", "props/tree", "props/rock"};
constexpr const char* kHeroes[] = {"sample/ranger", "sample/bruiser", "sample/mage"};

// A full fight: 12 skinned heroes, 200 moving props with shadows, 1,000 particles and 300 HUD
// elements at 1280 x 720.
class Fight : public Live {
  public:
    explicit Fight(int samples) : window_({.offscreen = true, .samples = samples}) {
        engine_.Instantiate(content_.Find("sample/arena"));
        for (int i = 0; i < 200; ++i) {
            // The golden angle spreads any number of things evenly.
            const float away = std::sqrt((i + 0.5f) / 200);
            // The square root gives each prop the same share of the area, in an ellipse of 11 by
            // 7. Prop 0 lies at 0.05 of the way out and prop 199 at 0.999.
            const glm::vec3 place(11 * away * std::cos(2.4f * i), 0, 7 * away * std::sin(2.4f * i));
            props_.push_back(&Create(kProps[i % 4], place));
        }
        for (int i = 0; i < 12; ++i) {
            // Two rows of six, 2.5 apart. Hero 7 is a bruiser at x = 1 * 2.5 - 6 = -3.5 in the
            // second row, z = 2.5.
            SceneObject& hero = Create(kHeroes[i % 3], {i % 6 * 2.5f - 6, 0, i < 6 ? -2.5f : 2.5f});
            hero.Get<Animator>()->SetFloat("moveForward", 1);
        }
        engine_.Create("sparks").Add<ParticleSystem>().style = {
            .looping = true, .rate = 1180, .lifetime = 1, .speed = 6};
        auto& camera = engine_.Create("camera").Add<Camera>();
        camera.Object().transform.SetPose({0, 14, -15}, FromEuler({44.6f, 0, 0}));
        camera.lens.fieldOfView = 38;
        engine_.stage.overlay.Add(Bind<&Fight::DrawHud>(this));
        // 100 steps are about 1.7 seconds, longer than a particle lives, so the number of sparks
        // no longer grows when timing starts. The picture after them keeps the work of the first
        // drawing out of the timing too.
        for (int i = 0; i < 100; ++i) Step();
        Draw();
    }

    void Step() {
        engine_.RunFrame(1 / 60.0);
        // 60 degrees for each second of game time, about one degree a step. So every prop has a
        // new pose in every picture, and nothing can be kept from the one before.
        const auto degrees = static_cast<float>(60 * engine_.time.game);
        for (SceneObject* prop : props_) {
            prop->transform.SetLocalRotation(FromEuler({0, degrees, 0}));
        }
    }
    // Reading the picture waits for it and copies it, as a display on software OpenGL does.
    void Draw() {
        painter_.Draw(engine_.stage, static_cast<float>(engine_.time.game));
        benchmark::DoNotOptimize(painter_.GetRenderer().Read());
    }
    Renderer::Counts Drawn() { return painter_.GetRenderer().Drawn(); }

  private:
    SceneObject& Create(std::string_view prototype, glm::vec3 place) {
        // The quaternion takes w first, so this is no rotation.
        return engine_.Instantiate(content_.Find(prototype), place, glm::quat(1, 0, 0, 0));
    }
    void DrawHud(SpriteBatch& hud) {
        for (int i = 0; i < 100; ++i) {
            // Ten columns and ten rows. Element 37 is in column 7 and row 3, at x = 20 + 875 = 895
            // and y = 20 + 210 = 230. Each place gets a box, a text and a pie, which makes 300
            // elements.
            const glm::vec2 at(20 + i % 10 * 125, 20 + i / 10 * 70);
            hud.Box(Rect::At(at, {90, 28}), 6, {.colour = palette::kNight.WithAlpha(0.8f)});
            hud.Text("Player", at + glm::vec2(6, 8), {.size = 16});
            hud.Pie(at + glm::vec2(100, 14), 10, 0, 4, {.colour = palette::kGold});
        }
    }

    // The order of these members matters, as they are made from top to bottom: font_ reads from
    // resources_, painter_ takes font_, and content_ takes resources_. The window is made first
    // and destroyed last, so it outlives the painter.
    Window window_;
    PackedResources resources_;
    Font font_{resources_.Read("fonts/Lato-Black").value()};
    StagePainter painter_{font_};
    SampleContent content_{resources_};
    Engine engine_;
    std::vector<SceneObject*> props_;
};

// The argument is the number of samples for each pixel.
void BM_Fight(benchmark::State& state) {
    Fight fight(static_cast<int>(state.range(0)));
    for (auto _ : state) {
        fight.Step();
        fight.Draw();
    }
    // Read after the loop, so that the counters cost no timed work.
    state.counters["calls"] = fight.Drawn().drawCalls;
    state.counters["triangles"] = fight.Drawn().triangles;
}
// The processor time covers all threads of the process, not just this one, and real time decides
// how many rounds are run.
BENCHMARK(BM_Fight)
    ->Arg(0)
    ->Arg(4)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();

}  // namespace
}  // namespace grindle
