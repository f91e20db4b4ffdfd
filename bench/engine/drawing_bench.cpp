#include <benchmark/benchmark.h>

#include <cmath>
#include <fstream>
#include <glm/ext/matrix_transform.hpp>
#include <iterator>
#include <string>

#include "engine/render/palette.h"
#include "engine/render/particles/particles.h"
#include "engine/render/renderer.h"
#include "engine/sample/arena.h"
#include "engine/sample/hero_figure.h"
#include "engine/window/window.h"

namespace grindle {
namespace {

// Evenly spread over the arena: the golden angle does that for any number of things.
std::vector<PropPlace> SpreadProps(int count) {
    std::vector<PropPlace> props;
    for (int i = 0; i < count; ++i) {
        const float away = std::sqrt((i + 0.5f) / count);
        const float angle = 2.39996f * i;
        props.push_back({static_cast<PropKind>(i % 5),
                         {11 * away * std::cos(angle), 7 * away * std::sin(angle)},
                         angle});
    }
    return props;
}

// A full fight: 12 skinned heroes, 200 props with shadows, 1,000 particles and 300 HUD elements at
// 1280 x 720. The argument is the number of samples for each pixel.
class Fight {
  public:
    explicit Fight(int samples)
        : window_({.offscreen = true, .samples = samples}), arena_(SpreadProps(200)) {
        for (int i = 0; i < 12; ++i) {
            heroes_.push_back(BuildHeroMesh(static_cast<HeroBuild>(i % 3),
                                            i < 6 ? palette::kFriend : palette::kFoe));
        }
        sparks_.Play();
        for (int i = 0; i < 100; ++i) sparks_.Update(1 / 60.0f, {0, 1, 0});
    }

    void Frame() {
        seconds_ += 1 / 60.0f;
        sparks_.Update(1 / 60.0f, {0, 1, 0});
        world_.Start(view_, {}, seconds_);
        arena_.Draw(world_);
        for (int i = 0; i < 12; ++i) {
            const glm::vec3 place(i % 6 * 2.5f - 6, 0, i < 6 ? -2.5f : 2.5f);
            const HeroPose pose =
                PoseHero(glm::translate(glm::mat4(1), place), seconds_ + 0.1f * i, 1);
            world_.Add(*heroes_[i], {.shader = Shader::Character}, pose);
            DrawShadow(world_, place, 0.8f);
        }
        sparks_.Draw(world_);
        DrawHud();

        renderer_.Begin(window_.GetScreen().size, palette::kNight);
        renderer_.Draw(world_);
        renderer_.Draw(hud_);
        renderer_.Read();  // waits for the picture, as showing it would
    }
    size_t Particles() const { return sparks_.Count(); }
    Renderer::Counts Drawn() const { return renderer_.Drawn(); }

  private:
    void DrawHud() {
        hud_.Clear();
        for (int i = 0; i < 100; ++i) {
            const glm::vec2 at(20 + i % 10 * 125, 20 + i / 10 * 70);
            hud_.Box(Rect::At(at, {90, 28}), 6, {.colour = palette::kNight.WithAlpha(0.8f)});
            hud_.Text("Player", at + glm::vec2(6, 8), {.size = 16});
            hud_.Pie(at + glm::vec2(100, 14), 10, 0, 4, {.colour = palette::kGold});
        }
    }

    Window window_;
    Renderer renderer_;
    Font font_{[] {
        std::ifstream file("content/fonts/Lato-Black.ttf", std::ios::binary);
        return std::vector<uint8_t>(std::istreambuf_iterator<char>(file), {});
    }()};
    SpriteAtlas atlas_{font_};
    DrawList world_{atlas_};
    SpriteBatch hud_{atlas_};
    View view_{glm::inverse(glm::lookAtLH(glm::vec3(0, 14, -15), glm::vec3(0, 0, -0.8f),
                                          glm::vec3(0, 1, 0))),
               {.fieldOfView = 38},
               {1280, 720}};
    Arena arena_;
    std::vector<std::shared_ptr<const Mesh>> heroes_;
    class Particles sparks_ {
        {
            .looping = true, .rate = 1180, .lifetime = 1, .speed = 6
        }
    };
    float seconds_ = 0;
};

void BM_Fight(benchmark::State& state) {
    Fight fight(static_cast<int>(state.range(0)));
    fight.Frame();
    for (auto _ : state) fight.Frame();
    state.counters["particles"] = static_cast<double>(fight.Particles());
    state.counters["calls"] = fight.Drawn().drawCalls;
    state.counters["triangles"] = fight.Drawn().triangles;
}
BENCHMARK(BM_Fight)->Arg(0)->Arg(4)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
}  // namespace grindle
