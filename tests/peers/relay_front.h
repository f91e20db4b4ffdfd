#pragma once

#include <list>

#include "net/match/support/relay_line.h"
#include "peers/tcp_client.h"
#include "support/tcp_listener.h"

namespace grindle {

// Lets players reach the relay over TCP.
class RelayFront {
  public:
    RelayFront(IRelay& relay, const Switches& switches) : relay_(relay), switches_(switches) {}
    int Port() const { return listener_.Port(); }

    void Work() {
        while (FileDescriptor socket = listener_.Accept()) {
            Connection& added = connections_.emplace_back(std::move(socket));
            added.line->send = [this, client = added.client](std::span<const uint8_t> bytes) {
                client->Send(bytes, switches_.Of("relay"));
            };
        }
        connections_.remove_if([this](const Connection& connection) {
            const bool isThere = connection.client->Work(
                [&](std::span<const uint8_t> bytes) { relay_.Receive(connection.line, bytes); });
            if (isThere) return false;
            // The relay may keep the line, but the socket has to close.
            connection.line->send = [](std::span<const uint8_t>) {};
            relay_.Miss(connection.line);
            return true;
        });
    }

  private:
    struct Connection {
        explicit Connection(FileDescriptor socket)
            : client(std::make_shared<TcpClient>(std::move(socket))) {}
        std::shared_ptr<TcpClient> client;
        RelayLinePtr line = std::make_shared<RelayLine>();
    };

    IRelay& relay_;
    const Switches& switches_;
    TcpListener listener_;
    std::list<Connection> connections_;
};

}  // namespace grindle
