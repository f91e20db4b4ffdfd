#include "devtools/console/wendle_c_toast.h"

#include <imgui.h>

#include "devtools/console/wendle_c_style.h"
#include "devtools/console/wendle_console.h"
#include "devtools/gui/dev_gui.h"
#include "devtools/gui/widgets.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "foundation/text/unicode.h"

namespace grindle {

void WendleCToast::Inject(Container& app) {
    app.Get(gui_, console_);
}

void WendleCToast::Tell(std::shared_ptr<const ConsoleLog> error) {
    constexpr double kSeconds = 9;
    if (gui_->Shows(*this)) return;
    ToastLog_ = std::move(error);
    ToastExpiry_ = gui_->GetEngine().time.real + kSeconds;
    gui_->Show(*this);
}

void WendleCToast::DrawGui(DevGui& gui) {
    constexpr size_t kLongest = 200;
    if (console_->Visible() || gui.GetEngine().time.real > ToastExpiry_) return gui.Hide(*this);
    const std::string_view start = FirstUnits(ToastLog_->message, kLongest);
    const std::string text =
        std::string(start) + (start.size() < ToastLog_->message.size() ? "..." : "");
    const float margin = 10 * gui.Scale();
    const float width = gui.Size().x - 2 * margin;
    bool wantsConsole = false;
    {
        const DevSheet sheet("toast", {margin, margin}, {width, 0}, {.fitsHeight = true});
        const DevFont font(gui, WendleCStyle::MenuFont(gui.Scale()));
        ImGui::PushTextWrapPos(width);
        ImGui::TextUnformatted(text.c_str());
        ImGui::PopTextWrapPos();
        const WendleCMenuColours colours;
        const std::string buttons[] = {"SHOW", "DISMISS"};
        const int clicked = DrawGrid(
            gui, buttons, {.columns = 2, .rowHeight = WendleCStyle::MenuHeight(gui.Scale())});
        if (clicked >= 0) gui.Hide(*this);
        wantsConsole = clicked == 0;
    }
    if (wantsConsole) console_->SetVisible(true);
}

}  // namespace grindle
