#pragma once

#include <memory>
#include <string>

#include "devtools/checks/udp_test_peers.h"
#include "devtools/gui/dev_tool.h"

namespace grindle {

class Container;
class DeviceSettings;

// Tries what datagrams reach others from this device: a server that sends them back, and a client.
class UdpTest : public DevTool {
  public:
    void Inject(Container& app);
    void Open();

    void DrawGui(DevGui& gui) override;
    bool TakesKeys() const override { return true; }

  private:
    void StartClient(bool connects);
    void StartServer();
    void Send();
    void DrawServer(DevGui& gui);
    void DrawTarget(DevGui& gui);
    void DrawMessage(DevGui& gui);

    DevGui* gui_ = nullptr;
    DeviceSettings* settings_ = nullptr;
    UdpTestLog log_;
    std::unique_ptr<UdpTestServer> server_;
    std::unique_ptr<UdpTestClient> client_;
    std::string address_;
    std::string port_;
    bool sendBySize_ = false;
    std::string messageToSend_ = "HELLO";
    std::string sizeToSend_ = "0";
};

}  // namespace grindle
