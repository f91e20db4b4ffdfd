/*
 * Shows how much the room client has sent and received since a starting point. The client's
 * figures are totals, so a copy of them is kept as the base and Describe works on the differences.
 * Toggle and the Reset button merely drop the base; Text takes a new one, with its time, when it
 * next finds a client.
 */
#include "devtools/menus/room_traffic_stats.h"

#include <imgui.h>

#include <cmath>
#include <cstdio>

#include "app/scopes/scopes.h"
#include "devtools/gui/dev_gui.h"
#include "devtools/gui/widgets.h"
#include "engine/frame/engine.h"
#include "foundation/text/number_text.h"
#include "net/match/photon/offline_photon_client.h"

namespace grindle {

void RoomTrafficStats::Inject(Container& app) {
    app.Get(gui_, scopes_);
}

bool RoomTrafficStats::Toggle() {
    before_.reset();
    if (gui_->Shows(*this)) {
        gui_->Hide(*this);
        return false;
    }
    gui_->Show(*this);
    return true;
}

std::string RoomTrafficStats::Describe(const NetworkStats& total, const NetworkStats& before,
                                       double secs, int pingMs) {
    constexpr double kLeast = 0.3;
    // Right after a reset the time is zero or tiny, and the rates would be divided by it.
    if (secs < kLeast) return "...";
    const auto three = [](int64_t out, int64_t in, const char* unit) {
        return AddCommasToInt(out) + unit + " | " + AddCommasToInt(in) + unit + " | " +
               AddCommasToInt(out + in) + unit;
    };
    const auto rate = [&](int bytes) { return std::llround(bytes / secs); };
    const int out = total.totalBytesSent - before.totalBytesSent;
    const int in = total.totalBytesReceived - before.totalBytesReceived;
    char seconds[32];
    std::snprintf(seconds, sizeof seconds, "%.1f", secs);
    // Kilobytes are cut, not rounded, and the sum is divided after adding: 1500 bytes each way
    // give 1kb, 1kb and 2kb. The rates are rounded to whole bytes: 1500 bytes in 2 seconds are
    // 750b.
    return "\tOut | In | Sum\nCount\t" +
           three(total.packetsSent - before.packetsSent,
                 total.packetsReceived - before.packetsReceived, "") +
           ". secs:" + seconds + "\nTotal\t" + AddCommasToInt(out / 1024) + "kb | " +
           AddCommasToInt(in / 1024) + "kb | " + AddCommasToInt((out + in) / 1024) + "kb\nb/s\t" +
           three(rate(out), rate(in), "b") + "\nping: " + std::to_string(pingMs) +
           "ms\tresends: " + AddCommasToInt(total.numOfResends - before.numOfResends) + "\n";
}

std::string RoomTrafficStats::Text() {
    const auto* client =
        scopes_->HasSession() ? scopes_->Session()->Find<OfflinePhotonClient>() : nullptr;
    // Without a session, or in one that has no such client, no base is taken and the counting has
    // not begun.
    if (!client) return "?";
    const NetworkStats stats = client->GetStats();
    const double now = gui_->GetEngine().time.real;
    // The draw that takes the base compares the figures with themselves over 0 seconds, which
    // Describe answers with dots.
    if (!before_) {
        before_ = stats;
        start_ = now;
    }
    return Describe(stats, *before_, now - start_, client->PingMs());
}

void RoomTrafficStats::DrawGui(DevGui& gui) {
    const float scale = gui.Scale();
    const DevSheet sheet("stats", {100 * scale, 0}, {300 * scale, 0},
                         {.colour = {0, 0, 0, 0.5f}, .fitsHeight = true});
    ImGui::TextUnformatted(Text().c_str());
    const std::string buttons[] = {"Close", "Reset"};
    const int clicked = DrawGrid(gui, buttons, {.columns = 2, .rowHeight = 24 * scale});
    // The index follows the order of the buttons array. The overlay is shown while it is drawn, so
    // Toggle hides it here.
    if (clicked == 0) Toggle();
    if (clicked == 1) before_.reset();
}

}  // namespace grindle
