#include "devtools/console/wendle_console.h"

#include <imgui.h>
#include <imgui_internal.h>

#include <utility>

#include "devtools/console/wendle_c_style.h"
#include "devtools/gui/dev_gui.h"
#include "devtools/gui/widgets.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/render/sprites/sprite_batch.h"
#include "foundation/core/enum_names.h"
#include "foundation/logging/wendle_logger.h"
#include "foundation/utils/lists.h"

namespace grindle {
namespace {

std::string Marked(std::string text, bool isSelected) {
    return isSelected ? "[" + text + "]" : text;
}

constexpr ConsoleLevel kLevels[] = {ConsoleLevel::Debug, ConsoleLevel::Info, ConsoleLevel::Warn,
                                    ConsoleLevel::Error, ConsoleLevel::Fatal};
constexpr const char* kTopMenu[] = {"Channels", "Levels", "Search", "Menu", "Hide"};

}  // namespace

void WendleConsole::Inject(Container& app) {
    app.Get(gui_);
    AddMenu("Clear", [this] { Clear(); });
}

bool WendleConsole::Visible() const {
    return gui_->Shows(*this);
}

void WendleConsole::SetVisible(bool visible) {
    if (visible) {
        gui_->Show(*this);
    } else {
        gui_->Hide(*this);
    }
    OnVisiblityChanged.Dispatch();
}

void WendleConsole::Clear() {
    view_.ScrollToBottom();
    WendleLogger::Instance()->Clear();
}

void WendleConsole::Defocus() {
    if (drawBody_) view_.ScrollToBottom();
    drawBody_ = nullptr;
}

void WendleConsole::Open(ConsoleMenu menu) {
    Defocus();
    if (menu == ConsoleMenu::Hide) return SetVisible(false);
    currentTopMenu_ = menu == currentTopMenu_ ? ConsoleMenu::None : menu;
    searchOpened_ = currentTopMenu_ == ConsoleMenu::Search;
    if (searchOpened_) filter_.SetSearchTerm("");
    if (currentTopMenu_ == ConsoleMenu::Menu) Menu.PopToRoot();
    view_.Refresh();
}

std::vector<std::string> WendleConsole::SubMenu() const {
    std::vector<std::string> texts;
    if (currentTopMenu_ == ConsoleMenu::Menu) return Menu.GetCurrentMenuLink();
    if (currentTopMenu_ == ConsoleMenu::Levels) {
        for (const ConsoleLevel level : kLevels) {
            texts.push_back(Marked(std::string(NameOf(level)), level == filter_.viewingLevel));
        }
    }
    if (currentTopMenu_ == ConsoleMenu::Channels) {
        const auto& viewing = filter_.viewingChannels;
        for (const std::string& channel : WendleLogger::Instance()->Channels()) {
            const bool isAll = channel == WendleLogger::kAllChannels;
            texts.push_back(Marked(channel, isAll ? viewing.empty() : Contains(viewing, channel)));
        }
    }
    return texts;
}

void WendleConsole::OnSubMenu(int index) {
    Defocus();
    if (currentTopMenu_ == ConsoleMenu::Menu) {
        clicked_ = Menu.OnCurrentLinkClicked(index);
        return;
    }
    if (currentTopMenu_ == ConsoleMenu::Levels) filter_.viewingLevel = kLevels[index];
    if (currentTopMenu_ == ConsoleMenu::Channels) {
        filter_.ToggleChannel(WendleLogger::Instance()->Channels()[static_cast<size_t>(index)]);
    }
    view_.Refresh();
}

void WendleConsole::DrawGui(DevGui& gui) {
    clicked_ = nullptr;
    {
        const DevSheet sheet("WendleConsole", {0, 0}, gui.Size(), {});
        const DevFont font(gui, WendleCStyle::MenuFont(gui.Scale()));
        const float rowHeight = WendleCStyle::MenuHeight(gui.Scale());
        const WendleCMenuColours colours;
        std::vector<std::string> top(std::begin(kTopMenu), std::end(kTopMenu));
        if (currentTopMenu_ != ConsoleMenu::None) {
            std::string& open = top[static_cast<size_t>(currentTopMenu_)];
            open = Marked(open, true);
        }
        const int opened = DrawGrid(gui, top, {.columns = 5, .rowHeight = rowHeight});
        if (opened >= 0) Open(static_cast<ConsoleMenu>(opened));
        if (currentTopMenu_ == ConsoleMenu::Search) {
            DrawSearch(gui);
        } else if (currentTopMenu_ != ConsoleMenu::None) {
            DrawSubMenu(gui, rowHeight);
        }
        if (drawBody_) {
            const DrawBodyHandler draw = drawBody_;  // the drawing may close itself
            draw(gui);
        } else {
            DrawLog(gui);
        }
    }
    // The action may do anything, even to this console.
    if (const auto action = std::exchange(clicked_, nullptr)) action();
}

void WendleConsole::DrawSubMenu(DevGui& gui, float rowHeight) {
    const std::vector<std::string> texts = SubMenu();
    if (texts.empty()) return ImGui::TextUnformatted("No Custom Menus...");
    const float cell = static_cast<float>(menuItemWidth) * gui.Scale();
    const int clicked =
        DrawGrid(gui, texts, {.columns = ColumnsFor(gui.Size().x, cell), .rowHeight = rowHeight});
    if (clicked >= 0) OnSubMenu(clicked);
}

void WendleConsole::DrawSearch(DevGui& gui) {
    if (std::exchange(searchOpened_, false)) ImGui::SetKeyboardFocusHere();
    std::string term = filter_.SearchTerm();
    if (!DevTextField(gui, "SearchTF", term, gui.Size().x)) return;
    Defocus();
    filter_.SetSearchTerm(term);
    view_.Refresh();
}

void WendleConsole::DrawLog(DevGui& gui) {
    const ImVec2 corner = ImGui::GetCursorScreenPos();
    const glm::vec2 size = gui.Size() - glm::vec2(corner.x, corner.y);
    if (size.y < 1) return;
    const ImGuiIO& io = ImGui::GetIO();
    ImGui::InvisibleButton("log", {size.x, size.y}, ImGuiButtonFlags_AllowItemOverlap);
    ImGui::SetItemAllowOverlap();
    if (ImGui::IsItemActivated()) view_.Press();
    if (ImGui::IsItemActive() && !ImGui::IsItemActivated()) view_.Drag(io.MouseDelta.y);
    LogView::LogPtr tapped;
    if (ImGui::IsItemDeactivated() && view_.Release())
        tapped = view_.At(gui.Size().y - io.MousePos.y);
    const WendleCStyle style(gui);
    if (ImGui::IsItemHovered()) view_.Turn(io.MouseWheel * 3 * WendleCStyle::LogFont(gui.Scale()));

    if (std::exchange(drawnWidth_, size.x) != size.x) view_.Refresh();
    view_.Update(*WendleLogger::Instance(), filter_, size.y,
                 [&](const ConsoleLog& log) { return style.LayOutLine(log, size.x).Size().y; });
    ImGui::PushClipRect(corner, {corner.x + size.x, corner.y + size.y}, true);
    gui.Paint(
        [rows = view_.Seen(), scroll = view_.ScrollPosition(), style, size](SpriteBatch& batch) {
            batch.PushClip({{0, 0}, size});  // a long one shall not run over the menu
            for (const LogView::Row& row : rows) {
                style.LayOutLine(*row.log, size.x).Draw(batch, {0, row.top - scroll}, size.x);
            }
            batch.PopClip();
        });
    ImGui::PopClipRect();
    if (!view_.AutoScrolling()) {
        const glm::vec2 button = glm::vec2(110, 22) * gui.Scale();
        ImGui::SetCursorScreenPos({gui.Size().x - button.x, gui.Size().y - button.y});
        if (DevButton(gui, "Scroll to bottom", button)) view_.ScrollToBottom();
    }
    if (tapped && OnLogSelectedHandler) OnLogSelectedHandler(tapped);
}

}  // namespace grindle
