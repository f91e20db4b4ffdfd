#include "main/window/game_window.h"

#include <algorithm>
#include <chrono>
#include <cmath>

#include "app/quality/device_lod.h"
#include "devtools/menus/dev_host.h"
#include "engine/audio/audio_device.h"
#include "engine/frame/frame_rate_cap.h"
#include "main/logging/game_logging.h"
#include "main/program/game_program.h"

namespace grindle {
namespace {

const PictureQuality& ChooseQuality(Engine& engine, bool offscreen) {
    if (offscreen) engine.stage.quality = {};
    return engine.stage.quality;
}

}  // namespace

GameWindow::GameWindow(GameProgram& program, bool offscreen, glm::ivec2 size)
    : program_(program),
      engine_(program.engine),
      lod_(program.scopes.App()->Get<DeviceLod>()),
      window_({.title = "Grindle",
               .size = size,
               .offscreen = offscreen,
               .samples = ChooseQuality(engine_, offscreen).samples}),
      painter_(program.font) {
    if (auto* logging = GameLogging::Instance()) {
        logging->SetGraphicsDevice(Window::GraphicsDevice());
    }
    engine_.stage.screen = window_.GetScreen();
    engine_.input.usesFingers = Window::IsForFingers();
    program.scopes.App()->Get<DevHost>().ResizeWindow = [this](float factor) {
        window_.Resize(factor);
    };
}

GameWindow::~GameWindow() {
    program_.scopes.App()->Get<DevHost>().ResizeWindow = nullptr;
}

void GameWindow::Run(const std::function<void()>& beforeFrame) {
    engine_.audio.MakeLoopsAhead();
    Guard("First picture", [&] { painter_.WarmUp(); });
    AudioDevice speakers(engine_.audio);
    FrameRateCap cap;
    auto last = std::chrono::steady_clock::now();
    while (!engine_.application.QuitAsked()) {
        FitDisplay();
        window_.Poll(engine_.input.incoming);
        const auto now = std::chrono::steady_clock::now();
        const double passed = std::chrono::duration<double>(now - last).count();
        last = now;
        speakers.Update(passed);
        engine_.stage.screen = window_.GetScreen();
        Guard("Frame", [&] {
            if (beforeFrame) beforeFrame();
            engine_.RunFrame(std::min(passed, 0.1));
        });
        window_.LetWrite(engine_.input.writing);
        if (window_.CanBeSeen()) {
            Guard("Picture", [&] { Paint(); });
            window_.Present();
        }
        cap.Wait(engine_.stage.quality.framesPerSecond);
    }
}

// Weak devices draw fewer pixels than a dense display has. Without a GPU, enlarging the picture
// costs more than that saves.
void GameWindow::FitDisplay() {
    lod_.SetDisplay(window_.Whole());
    if (!isDrawnByProcessor_) window_.Reduce(lod_.ScreenRatio());
    painter_.window = window_.Whole().size;
}

void GameWindow::TakePicture(const std::string& file, double seconds,
                             const std::function<void()>& beforeFrame) {
    constexpr double kFrame = 1 / 60.0;
    for (int i = 0; i < std::lround(seconds / kFrame); ++i) {
        if (beforeFrame) beforeFrame();
        engine_.RunFrame(kFrame);
        painter_.DrawOrdered(engine_.stage, static_cast<float>(engine_.time.game));
    }
    Paint();
    WritePng(painter_.GetRenderer().Read(), file);
}

void GameWindow::Guard(const char* where, const std::function<void()>& step) {
    try {
        step();
    } catch (...) {
        engine_.Report(where, std::current_exception());
    }
}

void GameWindow::Paint() {
    painter_.Draw(engine_.stage, static_cast<float>(engine_.time.game));
}

}  // namespace grindle
