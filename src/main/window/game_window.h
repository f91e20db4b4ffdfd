#pragma once

#include <functional>
#include <string>

#include "engine/render/stage/stage_painter.h"
#include "engine/window/window.h"

namespace grindle {

class DeviceLod;
class GameProgram;

// What a running program is seen and steered through.
class GameWindow {
  public:
    // Opens a window. An offscreen one only takes pictures, the same on all devices.
    GameWindow(GameProgram& program, bool offscreen, glm::ivec2 size = {1280, 720});
    ~GameWindow();

    // Runs until the player has enough. The function is called before each frame.
    void Run(const std::function<void()>& beforeFrame = {});
    // Runs for that long without a display, and writes what is seen then.
    void TakePicture(const std::string& file, double seconds,
                     const std::function<void()>& beforeFrame = {});

  private:
    void Paint();
    void FitDisplay();
    // Runs a step of a frame. What it throws does not end the program.
    void Guard(const char* where, const std::function<void()>& step);

    GameProgram& program_;
    Engine& engine_;
    DeviceLod& lod_;
    Window window_;
    StagePainter painter_;
    const bool isDrawnByProcessor_ = Window::DrawnByProcessor();
};

}  // namespace grindle
