#pragma once

#include <sys/socket.h>

#include <optional>
#include <stop_token>
#include <string>
#include <vector>

#include "foundation/platform/clock.h"

namespace grindle {

// Where datagrams and connections go: a numeric address, IPv4 or IPv6, and a port.
class SocketAddress {
  public:
    SocketAddress() = default;
    SocketAddress(const sockaddr* address, socklen_t size);
    // An address from numbers. Nothing when the host is a name, or no address at all.
    static std::optional<SocketAddress> Parse(const std::string& host, int port);

    bool operator==(const SocketAddress& other) const;
    int Family() const { return storage_.ss_family; }
    int Port() const;
    const sockaddr* Data() const { return reinterpret_cast<const sockaddr*>(&storage_); }
    socklen_t Size() const { return size_; }

  private:
    sockaddr_storage storage_{};
    socklen_t size_ = 0;
};

// Whether the host is the device that the program runs on.
bool IsThisDevice(const std::string& host);

// The addresses of a host, the one to try first in front. Waits for the name service, at most until
// then; throws a SocketError when there are none. Who asks again goes on with the search that is
// still under way, so a slow name service is no reason to give up.
std::vector<SocketAddress> FindAddresses(const std::string& host, int port,
                                         const std::stop_token& stop, SteadyTime until);

}  // namespace grindle
