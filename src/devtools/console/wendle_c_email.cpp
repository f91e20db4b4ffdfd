/*
 * Packs the newest part of the log into a mail link and has the device open it. SendEmail takes a
 * snapshot, picks the receiver and lets LinkFor build the text; an address saved by the entry form
 * goes before To. The form reads the saved address when it opens and writes it back on Ok.
 */
#include "devtools/console/wendle_c_email.h"

#include <imgui.h>

#include <ranges>

#include "app/settings/device_settings.h"
#include "config/rules/links.h"
#include "devtools/console/wendle_c_style.h"
#include "devtools/console/wendle_console.h"
#include "devtools/gui/dev_gui.h"
#include "devtools/gui/widgets.h"
#include "engine/container/container.h"
#include "engine/services/device.h"
#include "foundation/logging/logger.h"
#include "foundation/logging/wendle_logger.h"
#include "foundation/text/percent_encoding.h"
#include "foundation/time/time_form.h"

namespace grindle {

void WendleEmailEntry::Inject(Container& app) {
    app.Get(gui_, settings_);
}

void WendleEmailEntry::Open() {
    textEntered_ = settings_->DebugMail.Get();
    gui_->Show(*this);
}

void WendleEmailEntry::DrawGui(DevGui& gui) {
    const DevSheet sheet("email", {0, 0}, {gui.Size().x, 0}, {.fitsHeight = true});
    const DevFont font(gui, WendleCStyle::MenuFont(gui.Scale()));
    const WendleCMenuColours colours;
    ImGui::AlignTextToFramePadding();
    ImGui::TextUnformatted("Enter Email Address");
    ImGui::SameLine(0, 10);
    DevTextField(gui, "address", textEntered_, gui.Size().x / 2);
    ImGui::SameLine(0, 10);
    if (DevButton(gui, " Cancel ")) gui.Hide(*this);
    ImGui::SameLine(0, 10);
    if (!DevButton(gui, " Ok ")) return;
    // An empty address can be saved as well; SendEmail then falls back on To.
    settings_->DebugMail.Set(textEntered_);
    settings_->Save();
    gui.Hide(*this);
}

void WendleCEmail::Inject(Container& app) {
    app.Get(device_, settings_);
    auto& console = app.Get<WendleConsole>();
    auto& entry = app.Get<WendleEmailEntry>();
    console.AddMenu("Email", [this] { SendEmail(); });
    // The menu holds both by reference, so they must outlive it.
    console.AddMenu("dev/Set Email", [&console, &entry] {
        console.SetVisible(false);
        entry.Open();
    });
}

std::string WendleCEmail::DefaultFormatter(const ConsoleLog& log) {
    return UtcText("%I:%M:%S.%L", log.time) + " - " + log.channel + " " +
           std::string(NameOf(log.level)) + " " + log.message + "\n";
}

std::string WendleCEmail::LinkFor(const Logs& logs, const std::string& recipient) const {
    constexpr size_t kLongestLink = 32000;
    const std::string around = PostFormatter ? PostFormatter("") : "";
    // The limit applies to encoded text, where a blank takes three characters, so the log is
    // measured after encoding too.
    size_t length = PercentEncode(around).size() + PercentEncode(Subject).size() + recipient.size();
    std::string body;
    for (const auto& log : logs | std::views::reverse) {
        const std::string line = DefaultFormatter(*log);
        const size_t more = PercentEncode(line).size();
        if (length + more > kLongestLink) {
            // Say 200 are used and the newest line needs 31900: 32100 is too much and it is
            // skipped, but an older one of 500 still goes in. Once there is a body, the first line
            // that does not fit ends it, so that no gap appears inside.
            if (body.empty()) continue;  // a long one must not keep back all before it
            break;
        }
        length += more;
        // The loop meets the newest line first, so appending leaves it on top, and prepending
        // restores the order of time.
        body = Inverted ? body + line : line + body;
    }
    FeedbackSettings settings;
    settings.email = recipient;
    return FeedbackMail(settings, Subject, PostFormatter ? PostFormatter(body) : body);
}

void WendleCEmail::SendEmail() const {
    const std::string saved = settings_->DebugMail.Get();
    const std::string link =
        LinkFor(WendleLogger::Instance()->Snapshot(), saved.empty() ? To : saved);
    if (!device_->OpenLink(link)) Logger::Warn("No program here sends mails.");
}

}  // namespace grindle
