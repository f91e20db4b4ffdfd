#pragma once

#include <netinet/in.h>
#include <sys/socket.h>

#include <chrono>
#include <cstdlib>

#include "foundation/sockets/socket_address.h"
#include "foundation/sockets/tcp_stream.h"

namespace grindle {

// Takes connections from this machine, at a free port unless one is given. A closed one holds it
// and refuses whoever comes until it is opened.
class TcpListener {
  public:
    enum Begin { Opened, Closed };

    explicit TcpListener(int port = 0, Begin begin = Opened)
        : socket_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0)) {
        const SocketAddress local = *SocketAddress::Parse("127.0.0.1", port);
        if (bind(socket_.Number(), local.Data(), local.Size()) != 0) std::abort();
        if (begin == Opened) Open();
    }
    void Open() const {
        if (listen(socket_.Number(), 8) != 0) std::abort();
    }

    int Port() const {
        sockaddr_in address{};
        socklen_t size = sizeof address;
        getsockname(socket_.Number(), reinterpret_cast<sockaddr*>(&address), &size);
        return ntohs(address.sin_port);
    }
    // False when the thread shall stop before anybody has come.
    bool WaitForSomebody(const SocketWaiter& waiter) const {
        while (!waiter.Stop().stop_requested()) {
            const SteadyTime soon = SteadyTime::clock::now() + std::chrono::seconds(1);
            if (waiter.Wait(socket_, SocketWaiter::CanRead, soon) != 0) return true;
        }
        return false;
    }
    FileDescriptor Accept() const {
        return FileDescriptor(accept4(socket_.Number(), nullptr, nullptr, SOCK_CLOEXEC));
    }

  private:
    FileDescriptor socket_;
};

}  // namespace grindle
