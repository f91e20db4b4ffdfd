#pragma once

#include <functional>
#include <list>
#include <string>
#include <vector>

#include "net/backend/gateway/frames.h"
#include "peers/gateway/gateway_service.h"
#include "peers/tcp_client.h"
#include "support/tcp_listener.h"

namespace grindle {

// The socket gateway: it takes frames, hands each to its service, and sends the answer back.
class TestGateway {
  public:
    TestGateway(Accounts& accounts, Switches& switches)
        : accounts_(accounts), switches_(switches) {}

    void Add(IGatewayService& service) { services_.push_back(&service); }
    int Port() const { return listener_.Port(); }
    void Work();

    // An account has connected, or its last connection is gone.
    std::function<void(const std::string& varnel, bool isThere)> onPresence;
    // Sends something to everybody who uses that account at the moment.
    void Push(const std::string& varnel, const std::string& tokenId, const Bytes& payload);

  private:
    struct Line {
        explicit Line(FileDescriptor socket) : client(std::move(socket)) {}
        TcpClient client;
        FrameCutter cutter;
        std::string varnel;  // of who speaks, once he has logged in
    };

    bool Work(Line& line);
    void Receive(Line& line, std::span<const uint8_t> body);
    GatewayAnswer Ask(const GatewayCall& call);
    bool IsThere(const std::string& varnel) const;

    Accounts& accounts_;
    Switches& switches_;
    std::vector<IGatewayService*> services_;
    TcpListener listener_;
    std::list<Line> lines_;
};

}  // namespace grindle
