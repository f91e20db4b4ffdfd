/*
 * Draws a tool that runs a datagram server, a client or both, and shows their common log. Whether
 * server_ and client_ are set is the whole state of the tool: it decides which buttons appear and
 * whether a message can be sent. The log is declared before both in the class, so it is destroyed
 * after them, as they are built with it.
 */
#include "devtools/menus/udp_test.h"

#include <imgui.h>

#include <algorithm>
#include <charconv>

#include "app/settings/device_settings.h"
#include "devtools/console/wendle_c_style.h"
#include "devtools/gui/dev_gui.h"
#include "devtools/gui/widgets.h"
#include "engine/container/container.h"
#include "foundation/sockets/socket_error.h"

namespace grindle {
namespace {

// The number in a text; 0 when it is none.
int NumberIn(const std::string& text) {
    int number = 0;
    // On failure from_chars leaves the number at 0, also when it is too large for an int. It stops
    // at the first other character: "12ab" gives 12, but " 12" gives 0.
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

}  // namespace

void UdpTest::Inject(Container& app) {
    app.Get(gui_, settings_);
}

void UdpTest::Open() {
    // Settings fill just the empty fields, so text typed earlier is still there when the tool is
    // opened again.
    if (address_.empty()) address_ = settings_->UdpTestAddress.Get();
    if (port_.empty()) port_ = std::to_string(settings_->UdpTestPort.Get());
    gui_->Show(*this);
}

void UdpTest::StartServer() {
    try {
        // If the constructor throws, server_ stays null and the start button is drawn again.
        server_ = std::make_unique<UdpTestServer>(log_);
    } catch (const SocketError& error) {
        log_.Add(std::string("[Server] Error starting SocketError: ") + error.what());
    }
}

void UdpTest::StartClient(bool connects) {
    const int port = std::clamp(NumberIn(port_), 0, 65535);
    // The field shows the port really used: 70000 becomes 65535, and text without a number becomes
    // 0.
    port_ = std::to_string(port);
    // Saved before the client is made, so the target is kept even if the start fails.
    settings_->UdpTestAddress.Set(address_);
    settings_->UdpTestPort.Set(port);
    settings_->Save();
    try {
        client_ = std::make_unique<UdpTestClient>(log_, address_, port, connects);
    } catch (const SocketError& error) {
        log_.Add(std::string("[Client] Error starting SocketError: ") + error.what());
    }
}

void UdpTest::Send() {
    if (sendBySize_) {
        // A negative size would turn into a huge one in the cast, so it becomes 0. Client_ must be
        // set here; DrawGui sees to that.
        client_->SendBytes(static_cast<size_t>(std::max(0, NumberIn(sizeToSend_))));
    } else {
        client_->Send(messageToSend_);
    }
}

void UdpTest::DrawGui(DevGui& gui) {
    const DevSheet sheet("udp", {0, 0}, gui.Size(), {});
    const DevFont font(gui, WendleCStyle::MenuFont(gui.Scale()));
    const float space = 7 * gui.Scale();
    ImGui::Dummy({1, space});
    DrawServer(gui);
    ImGui::Dummy({1, space});
    DrawTarget(gui);
    ImGui::Dummy({1, space});
    // Tested after DrawServer and DrawTarget, since both can drop the client in this same frame.
    if (client_) DrawMessage(gui);
    ImGui::SetCursorPosY(gui.Size().y / 2);
    for (const std::string& line : log_.Last(10)) ImGui::TextUnformatted(line.c_str());
}

void UdpTest::DrawServer(DevGui& gui) {
    if (server_) {
        ImGui::AlignTextToFramePadding();
        ImGui::TextUnformatted("Host Started");
    } else if (DevButton(gui, "StartHost")) {
        StartServer();
    }
    ImGui::SameLine(0, 10);
    if (DevButton(gui, "Clear log")) log_.Clear();
    ImGui::SameLine(0, 10);
    // The server ends when the tool is left: it serves the whole network only as long as somebody
    // looks.
    if (!DevButton(gui, "Leave")) return;
    server_ = nullptr;
    client_ = nullptr;
    gui.Hide(*this);
}

void UdpTest::DrawTarget(DevGui& gui) {
    // Called in both cases with the condition as its argument, so that it always pairs with
    // EndDisabled.
    ImGui::BeginDisabled(client_ != nullptr);
    DevTextField(gui, "address", address_, gui.Size().x / 3);
    ImGui::SameLine(0, 10);
    DevTextField(gui, "port", port_, gui.Size().x / 6);
    ImGui::EndDisabled();
    ImGui::SameLine(0, 10);
    if (client_) {
        if (DevButton(gui, "Close")) client_ = nullptr;
        return;
    }
    if (DevButton(gui, "Connect")) StartClient(true);
    ImGui::SameLine(0, 10);
    // Connect may have made a client just above, and Start must not replace it.
    if (!client_ && DevButton(gui, "Start")) StartClient(false);
}

void UdpTest::DrawMessage(DevGui& gui) {
    if (DevButton(gui, sendBySize_ ? "Size" : "Text", {80 * gui.Scale(), 0})) {
        sendBySize_ = !sendBySize_;
    }
    ImGui::SameLine(0, 10);
    if (sendBySize_) {
        DevTextField(gui, "size", sizeToSend_, gui.Size().x / 2);
    } else {
        DevTextField(gui, "message", messageToSend_, gui.Size().x / 2);
    }
    if (DevButton(gui, "Send")) Send();
}

}  // namespace grindle
