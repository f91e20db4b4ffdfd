#include "devtools/console/wendle_c_style.h"

#include <imgui.h>

#include <cmath>

#include "devtools/gui/dev_gui.h"
#include "engine/frame/engine.h"
#include "foundation/text/unicode.h"
#include "foundation/time/time_form.h"

namespace grindle {
namespace {

constexpr size_t kLongestMessage = 16382;

Colour ColourOf(ConsoleLevel level) {
    switch (level) {
        case ConsoleLevel::Debug:
            return {0.62f, 0.82f, 0.62f};
        case ConsoleLevel::Info:
            return {1, 0.87f, 0.87f};
        case ConsoleLevel::Warn:
            return {1, 0.47f, 0.47f};
        default:
            return {1, 0.133f, 0.133f};
    }
}

}  // namespace

WendleCStyle::WendleCStyle(const DevGui& gui)
    : font_(*gui.GetEngine().ui.font), size_(LogFont(gui.Scale())) {}

float WendleCStyle::MenuFont(float scale) {
    return std::floor(MENU_FONT_SIZE * scale);
}
float WendleCStyle::LogFont(float scale) {
    return std::floor(LOG_FONT_SIZE * scale);
}
float WendleCStyle::MenuHeight(float scale) {
    return MenuFont(scale) + 10 * scale;
}

TextLayout WendleCStyle::LayOutLine(const ConsoleLog& log, float width) const {
    return LayOut(log,
                  log.repeats > 0 ? std::to_string(log.repeats + 1) + "x "
                                  : UtcText("%H:%M:%S", log.time) + "-",
                  width);
}

TextLayout WendleCStyle::LayOutMessage(const ConsoleLog& log, float width) const {
    return LayOut(log, "", width);
}

TextLayout WendleCStyle::LayOut(const ConsoleLog& log, const std::string& before,
                                float width) const {
    const std::string message = log.Markup();
    TextFormat format{.style = {.size = size_, .ink = {.colour = ColourOf(log.level)}}};
    TextLayout layout;
    layout.Set(before + std::string(FirstUnits(message, kLongestMessage)), font_, format, width);
    return layout;
}

WendleCMenuColours::WendleCMenuColours() {
    ImGui::PushStyleColor(ImGuiCol_Text, ImVec4(0.8f, 0.6f, 0, 1));
    ImGui::PushStyleColor(ImGuiCol_Button, ImVec4(0.16f, 0.16f, 0.18f, 1));
    ImGui::PushStyleColor(ImGuiCol_ButtonHovered, ImVec4(0.27f, 0.27f, 0.3f, 1));
    ImGui::PushStyleColor(ImGuiCol_ButtonActive, ImVec4(0.4f, 0.35f, 0.2f, 1));
}
WendleCMenuColours::~WendleCMenuColours() {
    ImGui::PopStyleColor(4);
}

}  // namespace grindle
