/*
 * Draws an overlay with the frame rate, the memory figures and the queued text of the performance
 * report. Two paths run through it: OnFrame counts frames and, when a period is over, renews the
 * rate and reads the memory together, while DrawGui turns the last figures into text. Inject has
 * to come first, as the pointers it fills are used without a check.
 */
#include "devtools/menus/performance_monitor.h"

#include <imgui.h>

#include <algorithm>
#include <cstdio>

#include "analytics/performance/performance_report.h"
#include "devtools/gui/dev_gui.h"
#include "devtools/gui/widgets.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/services/memory_use.h"

namespace grindle {
namespace {

constexpr float kRateFont = 25;
constexpr float kMemoryFont = 12;

std::string WithOneDecimal(float number) {
    char text[32];
    std::snprintf(text, sizeof text, "%.1f", number);
    return text;
}

// Each line ends at the right side.
void DrawRight(const std::string& text, float width) {
    for (size_t begin = 0; begin < text.size();) {
        // On the last line find gives npos, which min cuts to the size; begin then lies past the
        // end and the loop stops. "a\nb" is drawn as 0 to 1 and 2 to 3.
        const size_t end = std::min(text.find('\n', begin), text.size());
        const char* line = text.data() + begin;
        ImGui::SetCursorPosX(width - ImGui::CalcTextSize(line, text.data() + end).x);
        ImGui::TextUnformatted(line, text.data() + end);
        begin = end + 1;
    }
}

}  // namespace

void SwitchableFpsRecorder::Restart(double now) {
    start_ = now;
    frames_ = 0;
}

bool SwitchableFpsRecorder::CountFrame(double now) {
    ++frames_;
    if (now < start_ + Period) return false;
    // The time that really passed is the divisor, not Period: 61 frames in 1.02 seconds give 59.8.
    // It is at least Period here, so it can't be zero.
    fps_ = static_cast<float>(frames_ / (now - start_));
    Restart(now);
    return true;
}

void PerformanceMonitor::PerformanceRecorder::Capture(int64_t bytes) {
    Current = static_cast<float>(bytes) / (1 << 20);
    // Max sees just the captured moments, so a peak between two captures is missed.
    Max = std::max(Max, Current);
}

void PerformanceMonitor::Inject(Container& app) {
    app.Get(engine_, gui_, report_);
}

bool PerformanceMonitor::Showing() const {
    return gui_->Shows(*this);
}

bool PerformanceMonitor::Toggle() {
    SetShowing(!Showing());
    return Showing();
}

// The monitor goes on counting once it was shown.
void PerformanceMonitor::SetShowing(bool showing) {
    report_->Showing = showing;
    if (!showing) return gui_->Hide(*this);
    gui_->Show(*this);
    if (frames_.Connected()) return;
    // Without this the first period would begin at clock time 0, and the first rate would be one
    // frame divided by the whole time until now.
    fpsRecorder_.Restart(engine_->time.real);
    frames_ =
        Connection(engine_->At(FrameStep::EndOfFrame), Bind<&PerformanceMonitor::OnFrame>(this));
}

void PerformanceMonitor::OnFrame() {
    if (!fpsRecorder_.CountFrame(engine_->time.real)) return;
    const MemoryUse memory = ReadMemoryUse();
    heapUsed_.Capture(memory.used);
    totalReserved_.Capture(memory.reserved);
}

std::string PerformanceMonitor::MemoryText() const {
    std::string text;
    const auto add = [&](const char* key, const PerformanceRecorder& recorder) {
        text += std::string(" ") + key + ":" + WithOneDecimal(recorder.Current) + "(" +
                WithOneDecimal(recorder.Max) + ")   ";
    };
    add("HU", heapUsed_);
    add("TR", totalReserved_);
    // The spaces at the end of the report are measured by DrawRight too, and so keep the text off
    // the edge.
    const std::string& report = report_->QueuedCustomReport;
    return report.empty() ? text : text + "\n" + report + "   ";
}

void PerformanceMonitor::DrawGui(DevGui& gui) {
    const float scale = gui.Scale();
    const std::string rate = "FPS: " + WithOneDecimal(fpsRecorder_.Fps()) + "   ";
    const std::string memory = MemoryText();
    const float width = std::min(gui.Size().x, 500 * scale);
    const DevSheet sheet("performance", {gui.Size().x - width, 0}, {width, 0},
                         {.colour = {0, 0, 0, 0.5f}, .takesPointers = false, .fitsHeight = true});
    {
        const DevFont font(gui, kRateFont * scale);
        DrawRight(rate, width);
    }
    const DevFont font(gui, kMemoryFont * scale);
    DrawRight(memory, width);
}

}  // namespace grindle
