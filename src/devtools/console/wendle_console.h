#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "devtools/console/log_filter.h"
#include "devtools/console/log_view.h"
#include "devtools/console/wendle_custom_menu.h"
#include "devtools/gui/dev_tool.h"
#include "foundation/signals/signal.h"

namespace grindle {

class Container;
class WendleCStyle;

// The top bar of the console.
enum class ConsoleMenu { None = -1, Channels, Levels, Search, Menu, Hide };

// The debug console: shows the log, filtered and as it comes, and a menu that any code may add to.
// It covers the screen.
class WendleConsole : public DevTool {
  public:
    WendleCustomMenu Menu;
    int menuItemWidth = 135;  // before it is scaled
    Signal<> OnVisiblityChanged;
    // Told which line of the log was tapped.
    std::function<void(const LogView::LogPtr& log)> OnLogSelectedHandler;

    void Inject(Container& app);

    bool Visible() const;
    void SetVisible(bool visible);

    // Adds "dev/Features". Its action runs when the picture of the GUI is complete.
    void AddMenu(std::string_view path, WendleCustomMenu::Callback action) {
        Menu.Add(path, std::move(action));
    }
    void RemoveMenu(std::string_view path) { Menu.Remove(path); }

    // Forgets the whole log.
    void Clear();
    // Shows something else below the menu, until the user goes elsewhere.
    using DrawBodyHandler = std::function<void(DevGui& gui)>;
    void Focus(DrawBodyHandler handler) { drawBody_ = std::move(handler); }
    void Defocus();

    const LogView& View() const { return view_; }
    LogFilter& Filter() { return filter_; }

    void DrawGui(DevGui& gui) override;
    bool TakesKeys() const override { return true; }

  private:
    void Open(ConsoleMenu menu);
    std::vector<std::string> SubMenu() const;
    void OnSubMenu(int index);
    void DrawSubMenu(DevGui& gui, float rowHeight);
    void DrawSearch(DevGui& gui);
    void DrawLog(DevGui& gui);

    DevGui* gui_ = nullptr;
    ConsoleMenu currentTopMenu_ = ConsoleMenu::None;
    bool searchOpened_ = false;
    LogFilter filter_;
    LogView view_;
    float drawnWidth_ = 0;
    DrawBodyHandler drawBody_;
    WendleCustomMenu::Callback clicked_;
};

}  // namespace grindle
