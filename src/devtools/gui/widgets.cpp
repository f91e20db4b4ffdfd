/*
 * Wraps Dear ImGui's windows, fonts, buttons and text fields for the tools. DevFont and DevSheet
 * begin something when made and end it when destroyed, so they have to be locals that end in
 * reverse order. Buttons and fields also tell DevGui where they stand, counted from the lower
 * left.
 */
#include "devtools/gui/widgets.h"

#include <imgui.h>
#include <imgui_stdlib.h>

#include <algorithm>

#include "devtools/gui/dev_gui.h"

namespace grindle {

DevFont::DevFont(DevGui& gui, float pixels) {
    ImGui::PushFont(gui.FontOf(pixels));
}
DevFont::~DevFont() {
    ImGui::PopFont();
}

DevSheet::DevSheet(const char* name, glm::vec2 corner, glm::vec2 size, const Look& look) {
    ImGui::SetNextWindowPos({corner.x, corner.y});
    // A height of zero lets ImGui fit the window to its content.
    ImGui::SetNextWindowSize({size.x, look.fitsHeight ? 0 : size.y});
    ImGui::PushStyleVar(ImGuiStyleVar_WindowPadding, ImVec2(0, 0));
    ImGui::PushStyleVar(ImGuiStyleVar_WindowBorderSize, 0.0f);
    ImGui::PushStyleVar(ImGuiStyleVar_WindowMinSize, ImVec2(1, 1));
    const Colour& c = look.colour;
    ImGui::PushStyleColor(ImGuiCol_WindowBg, ImVec4(c.r, c.g, c.b, c.a));
    ImGuiWindowFlags flags = ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoMove |
                             ImGuiWindowFlags_NoSavedSettings | ImGuiWindowFlags_NoNav;
    if (look.scrolls) flags &= ~ImGuiWindowFlags_NoScrollbar;
    if (!look.scrolls) flags |= ImGuiWindowFlags_NoScrollWithMouse;
    if (!look.takesPointers) flags |= ImGuiWindowFlags_NoInputs;
    ImGui::Begin(name, nullptr, flags);
    // Begin has read these styles, and they should not reach windows opened inside the sheet. The
    // spacing pushed next is for the content and stays until the destructor.
    ImGui::PopStyleColor();
    ImGui::PopStyleVar(3);
    ImGui::PushStyleVar(ImGuiStyleVar_ItemSpacing, ImVec2(0, 0));
}
DevSheet::~DevSheet() {
    ImGui::PopStyleVar();
    // ImGui wants End after each Begin, whatever that returned, so the result is not looked at.
    ImGui::End();
}

bool DevButton(DevGui& gui, const std::string& text, glm::vec2 size) {
    const bool clicked = ImGui::Button(text.c_str(), {size.x, size.y});
    const ImVec2 min = ImGui::GetItemRectMin();
    const ImVec2 max = ImGui::GetItemRectMax();
    const float top = gui.Size().y;
    gui.Mark(text, {{min.x, top - max.y}, {max.x, top - min.y}});
    return clicked;
}

int ColumnsFor(float width, float cellWidth) {
    // A width of 320 holds 3 cells of 100; a width of 50 still gives one column, so DrawGrid can
    // divide by the result.
    return cellWidth > 0 ? std::max(1, static_cast<int>(width / cellWidth)) : 1;
}

// Returns the place of the clicked text, or -1. The columns must be at least 1, as they divide the
// width.
int DrawGrid(DevGui& gui, std::span<const std::string> texts, const DevGrid& grid) {
    const float width = ImGui::GetContentRegionAvail().x / static_cast<float>(grid.columns);
    const ImVec4 selected = ImGui::GetStyleColorVec4(ImGuiCol_ButtonActive);
    int clicked = -1;
    ImGui::PushID(static_cast<int>(ImGui::GetCursorPosY()));  // several may have the same texts
    for (int i = 0; i < static_cast<int>(texts.size()); ++i) {
        if (i % grid.columns > 0) ImGui::SameLine(0, 0);
        ImGui::PushID(i);
        if (i == grid.selected) ImGui::PushStyleColor(ImGuiCol_Button, selected);
        // The loop goes on after a click, so that the rest of the grid does not vanish for a
        // frame.
        if (DevButton(gui, texts[static_cast<size_t>(i)], {width, grid.rowHeight})) clicked = i;
        if (i == grid.selected) ImGui::PopStyleColor();
        ImGui::PopID();
    }
    ImGui::PopID();
    return clicked;
}

bool DevTextField(DevGui& gui, const char* name, std::string& text, float width, bool isSecret) {
    ImGui::SetNextItemWidth(width);
    // ImGui does not show what follows "##" but still tells fields apart by it, so names must
    // differ within a window.
    const bool changed = ImGui::InputText((std::string("##") + name).c_str(), &text,
                                          isSecret ? ImGuiInputTextFlags_Password : 0);
    const ImVec2 min = ImGui::GetItemRectMin();
    const ImVec2 max = ImGui::GetItemRectMax();
    const float top = gui.Size().y;
    gui.Mark(name, {{min.x, top - max.y}, {max.x, top - min.y}});
    return changed;
}

}  // namespace grindle
