#pragma once

#include <array>
#include <map>
#include <memory>

#include "foundation/sockets/udp_socket.h"
#include "net/match/support/relay_line.h"
#include "net/match/support/simulated_link.h"
#include "net/match/support/udp_relay_session.h"

namespace grindle {

// Lets players reach a relay through real datagrams, over a network as bad as the test wants.
class UdpFront {
  public:
    explicit UdpFront(IRelay& relay) : relay_(relay) {}

    LinkFaults faults;    // of connections to come, each way
    bool silent = false;  // nothing gets through

    int Port() const { return socket_.LocalAddress().Port(); }
    // Takes all datagrams that have come, and sends what is due again.
    void Work() {
        std::array<uint8_t, 9000> bytes;
        const SteadyTime now = SteadyTime::clock::now();
        while (const auto received = socket_.Receive(bytes)) {
            const auto datagram = std::span(bytes).first(received->size);
            Connection& connection = Of(received->sender, HasToken(datagram));
            connection.heard = now;
            if (!silent) connection.toRelay->Send(datagram, now);
        }
        for (auto& [port, connection] : connections_) {
            if (now - connection.heard > kGone) {
                relay_.Miss(connection.line);
                connection.heard = SteadyTime::max();
            }
            connection.toRelay->Deliver(now);
            connection.session->Tick(now);
            connection.toPlayer->Deliver(now);
        }
    }
    // Forgets the player who came last and tells him so.
    void DropNewest() {
        const std::array<uint8_t, 8> nothingReceived{0x12, 0x34};
        socket_.Send(newest_, nothingReceived);
    }

  private:
    static constexpr std::chrono::seconds kGone{5};

    struct Connection {
        SteadyTime heard;
        bool hasToken = false;  // the player has been answered
        std::unique_ptr<SimulatedLink> toRelay;
        std::unique_ptr<SimulatedLink> toPlayer;
        std::unique_ptr<UdpRelaySession> session;
        RelayLinePtr line;
    };

    static bool HasToken(std::span<const uint8_t> datagram) {
        return datagram.size() >= 2 && (datagram[0] != 0 || datagram[1] != 0);
    }

    // Whoever begins anew comes on a new socket, though it may have the port of an earlier one.
    Connection& Of(const SocketAddress& sender, bool hasToken) {
        Connection& connection = connections_[sender.Port()];
        if (connection.hasToken && !hasToken) End(connection);
        connection.hasToken = hasToken;
        if (connection.session) return connection;
        newest_ = sender;
        const auto seed = static_cast<unsigned>(connections_.size());
        connection.toPlayer = std::make_unique<SimulatedLink>(
            seed, faults, [this, sender](auto datagram) { socket_.Send(sender, datagram); });
        connection.toRelay = std::make_unique<SimulatedLink>(
            seed + 100, faults,
            [this, &connection](auto datagram) { Arrive(connection, datagram); });
        connection.session = std::make_unique<UdpRelaySession>(
            0x1234, [this, link = connection.toPlayer.get()](auto datagram) {
                if (!silent) link->Send(datagram, SteadyTime::clock::now());
            });
        connection.line = std::make_shared<RelayLine>();
        connection.line->send = [session = connection.session.get()](auto bytes) {
            session->Send(bytes, SteadyTime::clock::now());
        };
        return connection;
    }

    void End(Connection& connection) {
        if (connection.heard != SteadyTime::max()) relay_.Miss(connection.line);
        connection.line->send = [](std::span<const uint8_t>) {};  // others may still hold it
        connection = {};
    }

    void Arrive(Connection& connection, std::span<const uint8_t> datagram) {
        std::vector<uint8_t> stream;
        connection.session->Receive(BufferIO(datagram), SteadyTime::clock::now(), stream);
        relay_.Receive(connection.line, stream);

        // Unreliable messages must not come between the halves of one in the stream.
        std::vector<uint8_t> half = std::exchange(connection.line->unread, {});
        relay_.Receive(connection.line, UdpRelaySession::ReadUnreliable(BufferIO(datagram)));
        connection.line->unread = std::move(half);
    }

    IRelay& relay_;
    UdpSocket socket_{*SocketAddress::Parse("127.0.0.1", 0)};
    SocketAddress newest_ = *SocketAddress::Parse("127.0.0.1", 0);
    std::map<int, Connection> connections_;  // by port
};

}  // namespace grindle
