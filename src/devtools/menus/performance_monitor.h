#pragma once

#include <string>
#include <vector>

#include "devtools/gui/dev_tool.h"
#include "foundation/signals/connection.h"

namespace grindle {

class Container;
class Engine;
struct PerformanceReport;

// Counts frames, and tells how many there were in each second of the wall clock.
class SwitchableFpsRecorder {
  public:
    static constexpr double Period = 1;

    void Restart(double now);
    // To be called once a frame; true when Fps is new.
    bool CountFrame(double now);
    float Fps() const { return fps_; }

  private:
    double start_ = 0;
    int frames_ = 0;
    float fps_ = 0;
};

// Tells in the upper right corner how fast the game runs, how much memory it takes and took at
// most, and what the match says about its network.
class PerformanceMonitor : public DevTool {
  public:
    void Inject(Container& app);

    // Shows or hides the monitor; true when it is shown then.
    bool Toggle();
    bool Showing() const;
    void SetShowing(bool showing);

    std::string MemoryText() const;

    void DrawGui(DevGui& gui) override;

  private:
    // How much memory the program takes, in mebibytes.
    struct PerformanceRecorder {
        float Current = 0;
        float Max = 0;
        void Capture(int64_t bytes);
    };
    void OnFrame();

    Connection frames_;
    Engine* engine_ = nullptr;
    DevGui* gui_ = nullptr;
    PerformanceReport* report_ = nullptr;
    SwitchableFpsRecorder fpsRecorder_;
    PerformanceRecorder heapUsed_;
    PerformanceRecorder totalReserved_;
};

}  // namespace grindle
