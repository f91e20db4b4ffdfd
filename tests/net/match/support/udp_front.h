#pragma once

#include <array>
#include <map>
#include <memory>

#include "foundation/sockets/udp_socket.h"
#include "net/match/support/test_relay.h"
#include "net/match/support/udp_relay_session.h"

namespace grindle {

// Lets players reach a TestRelay through real datagrams.
class UdpFront {
  public:
    explicit UdpFront(TestRelay& relay) : relay_(relay) {}

    int Port() const { return socket_.LocalAddress().Port(); }
    // All that has come, and what is due to be sent again.
    void Work() {
        std::array<uint8_t, 9000> bytes;
        const SteadyTime now = SteadyTime::clock::now();
        while (const auto received = socket_.Receive(bytes)) {
            Connection& connection = Of(received->sender);
            std::vector<uint8_t> stream;
            connection.session->Receive(BufferIO(std::span(bytes).first(received->size)), now,
                                        stream);
            relay_.Receive(connection.line, stream);
        }
        for (auto& [port, connection] : connections_) connection.session->Tick(now);
    }
    // Forgets the player who came last and tells him so.
    void DropNewest() {
        const std::array<uint8_t, 8> nothingReceived{0x12, 0x34};
        socket_.Send(newest_, nothingReceived);
    }

  private:
    struct Connection {
        std::unique_ptr<UdpRelaySession> session;
        std::shared_ptr<TestRelay::Line> line;
    };

    Connection& Of(const SocketAddress& sender) {
        Connection& connection = connections_[sender.Port()];
        if (connection.session) return connection;
        newest_ = sender;
        connection.session = std::make_unique<UdpRelaySession>(
            0x1234, [this, sender](auto datagram) { socket_.Send(sender, datagram); });
        connection.line = std::make_shared<TestRelay::Line>();
        connection.line->send = [session = connection.session.get()](auto bytes) {
            session->Send(bytes, SteadyTime::clock::now());
        };
        return connection;
    }

    TestRelay& relay_;
    UdpSocket socket_{*SocketAddress::Parse("127.0.0.1", 0)};
    SocketAddress newest_ = *SocketAddress::Parse("127.0.0.1", 0);
    std::map<int, Connection> connections_;  // by port
};

}  // namespace grindle
