#pragma once

#include <array>

#include "foundation/sockets/socket_error.h"
#include "foundation/threads/thread.h"
#include "support/tcp_listener.h"

namespace grindle {

// Sends back what it gets, to one client after the other.
class TcpEchoServer {
  public:
    int Port() const { return listener_.Port(); }

  private:
    void Run(const std::stop_token& stop) {
        const SocketWaiter waiter(stop);
        while (listener_.WaitForSomebody(waiter)) {
            try {
                Serve(TcpStream(listener_.Accept()), waiter);
            } catch (const SocketError&) {  // hung up in the middle
            }
        }
    }

    static void Serve(TcpStream client, const SocketWaiter& waiter) {
        std::array<uint8_t, 4096> bytes;
        const auto end = SteadyTime::clock::now() + std::chrono::minutes(1);
        while (waiter.Wait(client.Socket(), SocketWaiter::CanRead, end) != 0) {
            std::span<const uint8_t> rest = std::span(bytes).first(client.Read(bytes));
            if (client.Ended()) return;
            while (!rest.empty() && !waiter.Stop().stop_requested()) {
                rest = rest.subspan(client.Write(rest));
            }
        }
    }

    const TcpListener listener_;
    Thread thread_{[this](const std::stop_token& stop) { Run(stop); }};
};

}  // namespace grindle
