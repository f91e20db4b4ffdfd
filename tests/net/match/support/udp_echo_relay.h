#pragma once

#include <array>
#include <map>
#include <memory>

#include "foundation/sockets/socket_waiter.h"
#include "foundation/sockets/udp_socket.h"
#include "foundation/threads/thread.h"
#include "net/match/support/udp_relay_session.h"

namespace grindle {

// A relay on this machine that sends every client its own stream back.
class UdpEchoRelay {
  public:
    int Port() const { return socket_.LocalAddress().Port(); }

  private:
    void Run(const std::stop_token& stop) {
        const SocketWaiter waiter(stop);
        SteadyTime nextRound = SteadyTime::clock::now();
        while (!stop.stop_requested()) {
            if (waiter.Wait(socket_.Descriptor(), SocketWaiter::CanRead, nextRound)) Receive();
            const SteadyTime now = SteadyTime::clock::now();
            if (now < nextRound) continue;
            nextRound = now + std::chrono::milliseconds(50);
            for (auto& [port, client] : clients_) client->Tick(now);
        }
    }

    void Receive() {
        std::array<uint8_t, 9000> bytes;
        const auto received = socket_.Receive(bytes);
        if (!received) return;
        auto& client = clients_[received->sender.Port()];
        if (!client) {
            client = std::make_unique<UdpRelaySession>(
                received->sender.Port(),
                [this, to = received->sender](auto datagram) { socket_.Send(to, datagram); });
        }
        std::vector<uint8_t> stream;
        const SteadyTime now = SteadyTime::clock::now();
        client->Receive(BufferIO(std::span(bytes).first(received->size)), now, stream);
        if (!stream.empty()) client->Send(stream, now);
    }

    UdpSocket socket_{*SocketAddress::Parse("127.0.0.1", 0)};
    std::map<int, std::unique_ptr<UdpRelaySession>> clients_;  // by port
    Thread thread_{[this](const std::stop_token& stop) { Run(stop); }};
};

}  // namespace grindle
