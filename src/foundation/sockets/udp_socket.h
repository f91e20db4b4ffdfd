#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "foundation/platform/file_descriptor.h"
#include "foundation/sockets/socket_address.h"

namespace grindle {

// Sends and receives datagrams, never waiting. Errors throw a SocketError.
class UdpSocket {
  public:
    UdpSocket() = default;
    // A socket that receives at this address; port 0 is any that is free.
    explicit UdpSocket(const SocketAddress& local);
    // A socket that receives whatever is sent to this device, at a free port, from peers with that
    // kind of address.
    static UdpSocket ForPeersLike(const SocketAddress& peer);

    // A datagram that finds no room on its way out is lost like any other.
    void Send(const SocketAddress& to, std::span<const uint8_t> datagram);
    struct Received {
        SocketAddress sender;
        size_t size;
    };
    // The next datagram, if one is waiting. What does not fit into the target is cut off.
    std::optional<Received> Receive(std::span<uint8_t> target);

    SocketAddress LocalAddress() const;
    const FileDescriptor& Descriptor() const { return socket_; }

  private:
    FileDescriptor socket_;
};

}  // namespace grindle
