#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>

#include "foundation/platform/clock.h"
#include "foundation/platform/file_descriptor.h"
#include "foundation/sockets/socket_waiter.h"

typedef struct ssl_st SSL;

namespace grindle {

// A connection over TCP, plain or inside TLS. Errors throw a SocketError. Only one thread at a time
// may use it, but another may wait for its socket meanwhile.
class TcpStream {
  public:
    TcpStream() = default;
    // Takes over a socket that is connected already.
    explicit TcpStream(FileDescriptor socket);
    // Connects, and waits until the host has answered. Small messages leave at once.
    static TcpStream Connect(const std::string& host, int port, const SocketWaiter& waiter,
                             SteadyTime until);
    // Goes on inside TLS, with nobody but that host: its certificate must say so, and someone whom
    // this device trusts must have signed it.
    void StartTls(const std::string& host, const SocketWaiter& waiter, SteadyTime until);

    // Read and Write never wait: they return how many bytes were there or found room, or 0.
    size_t Read(std::span<uint8_t> target);
    size_t Write(std::span<const uint8_t> bytes);
    // Whether the other side sends no more.
    bool Ended() const { return ended_; }

    const FileDescriptor& Socket() const { return socket_; }

  private:
    struct TlsDeleter {
        void operator()(SSL* tls) const;
    };
    // The socket's event that TLS waits for before the same call can go on, 0 when the other side
    // has hung up. Throws when the connection is lost.
    int NeededByTls(int result) const;

    FileDescriptor socket_;
    std::unique_ptr<SSL, TlsDeleter> tls_;
    bool ended_ = false;
};

}  // namespace grindle
