/*
 * Hides the console again when it becomes visible before a password was accepted, and shows a text
 * field instead. DrawGui hashes the typed text in each frame; a match is remembered in the
 * settings, and the console opens. Inject has to run first, as it fills the pointers that the
 * other methods use.
 */
#include "devtools/console/wendle_password_entry.h"

#include <imgui.h>

#include "app/settings/device_settings.h"
#include "devtools/console/wendle_c_style.h"
#include "devtools/console/wendle_console.h"
#include "devtools/gui/dev_gui.h"
#include "devtools/gui/widgets.h"
#include "engine/container/container.h"
#include "foundation/bytes/digest.h"
#include "foundation/text/unicode.h"

namespace grindle {

void WendlePasswordEntry::Inject(Container& app) {
    app.Get(gui_, settings_, console_);
    visibility_ = Connection(console_->OnVisiblityChanged,
                             Bind<&WendlePasswordEntry::OnVisiblityChanged>(this));
}

// The digest of a password is that of its UTF-16 units, the low byte first.
std::string WendlePasswordEntry::Hash(const std::string& text) const {
    std::vector<uint8_t> bytes;
    for (const char16_t unit : ToUtf16(Salt + text + Salt)) {
        // "A", which is U+0041, gives the bytes 0x41 and 0x00.
        bytes.push_back(static_cast<uint8_t>(unit & 255));
        bytes.push_back(static_cast<uint8_t>(unit >> 8));
    }
    return Md5Text(bytes);
}

bool WendlePasswordEntry::Accepted() const {
    // The remembered digest counts only while it equals Password, so a different one has to be
    // typed anew in the next run.
    return Password.empty() || accepted_ || settings_->ConsolePassword.Get() == Password;
}

void WendlePasswordEntry::OnVisiblityChanged() {
    if (!console_->Visible() || Accepted()) return;
    console_->SetVisible(false);
    gui_->Show(*this);
}

// The password is compared with each letter: nobody is told that he is wrong.
void WendlePasswordEntry::DrawGui(DevGui& gui) {
    {
        // The block closes the font and the sheet before anything else is shown, and on each early
        // return too.
        const DevSheet sheet("password", {0, 0}, {gui.Size().x, 0}, {.fitsHeight = true});
        const DevFont font(gui, WendleCStyle::MenuFont(gui.Scale()));
        const WendleCMenuColours colours;
        if (!Question.empty()) {
            ImGui::AlignTextToFramePadding();
            ImGui::TextUnformatted(Question.c_str());
            ImGui::SameLine(0, 10);
        }
        DevTextField(gui, "password", textEntered_, gui.Size().x / 2, true);
        ImGui::SameLine(0, 10);
        if (DevButton(gui, " Cancel ")) return gui.Hide(*this);
        if (Hash(textEntered_) != Password) return;
    }
    accepted_ = true;
    textEntered_.clear();
    settings_->ConsolePassword.Set(Password);
    settings_->Save();
    gui.Hide(*this);
    // Comes after the acceptance is stored, since OnVisiblityChanged asks Accepted and would
    // otherwise hide the console again.
    console_->SetVisible(true);
}

}  // namespace grindle
