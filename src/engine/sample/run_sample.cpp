#include "engine/sample/run_sample.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <fstream>
#include <iterator>

#include "engine/render/renderer.h"
#include "engine/sample/sample_scene.h"
#include "engine/window/window.h"

namespace grindle {
namespace {

constexpr float kFrame = 1 / 60.0f;

std::vector<uint8_t> ReadFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

bool AskedToEnd(Window& window) {
    std::vector<WindowEvent> events;
    window.Poll(events);
    return std::any_of(events.begin(), events.end(), [](const WindowEvent& event) {
        return event.kind == WindowEvent::Kind::Quit ||
               (event.kind == WindowEvent::Kind::KeyDown && event.key == Key::Escape);
    });
}

void Show(Window& window, Renderer& renderer, SampleScene& scene) {
    using Clock = std::chrono::steady_clock;
    Clock::time_point last = Clock::now();
    while (!AskedToEnd(window)) {
        const Clock::time_point now = Clock::now();
        const float passed = std::chrono::duration<float>(now - last).count();
        last = now;
        scene.Update(std::min(passed, 0.1f));
        scene.Draw(renderer, window.GetScreen().size);
        window.Present();
    }
}

}  // namespace

void RunSample(const SampleRun& run) {
    const bool picture = !run.screenshot.empty();
    Window window({.title = "Grindle", .offscreen = picture, .samples = 4});
    Renderer renderer;
    const Font font(ReadFile(run.content + "/fonts/Lato-Black.ttf"));
    SampleScene scene(font);
    if (!picture) return Show(window, renderer, scene);

    // Always the same steps, so that the same seconds give the same picture.
    for (int i = 0; i < std::lround(run.after / kFrame); ++i) scene.Update(kFrame);
    scene.Draw(renderer, window.GetScreen().size);
    WritePng(renderer.Read(), run.screenshot);
}

}  // namespace grindle
