#pragma once

#include <mutex>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/sockets/udp_socket.h"
#include "foundation/threads/thread.h"

namespace grindle {

// What all threads of the test have to tell.
class UdpTestLog {
  public:
    void Add(std::string line);
    void Clear();
    // The last lines, the newest first.
    std::vector<std::string> Last(size_t count) const;

  private:
    mutable std::mutex mutex_;
    std::vector<std::string> lines_;
};

// Bytes as text: "12 bytes [48,45,4C]", with ten of them at most.
std::string ToHaxString(std::span<const uint8_t> bytes);
// An address as text: "127.0.0.1:8080".
std::string ToHaxString(const SocketAddress& address);

// Sends back whatever anybody sends it, for as long as it exists.
class UdpTestServer {
  public:
    static constexpr int kPort = 8080;

    // Opens the port. Throws a SocketError when that is taken.
    explicit UdpTestServer(UdpTestLog& log, int port = kPort);

    SocketAddress Address() const { return socket_.LocalAddress(); }

  private:
    void Run(std::stop_token stop);
    void Echo(std::span<uint8_t> space);

    UdpTestLog& log_;
    UdpSocket socket_;
    Thread thread_;
};

// Sends to one address, and tells what comes back. A connected one hears nobody else.
class UdpTestClient {
  public:
    static constexpr size_t kLargestDatagram = 65507;

    // Finds the address. Throws a SocketError when there is none.
    UdpTestClient(UdpTestLog& log, const std::string& address, int port, bool connect);

    void Send(std::string_view text);
    // Sends so many random bytes.
    void SendBytes(size_t count);

  private:
    void Send(std::span<const uint8_t> bytes);
    void Run(std::stop_token stop);
    void Receive(std::span<uint8_t> space);

    UdpTestLog& log_;
    SocketAddress target_;
    UdpSocket socket_;
    Thread thread_;
};

}  // namespace grindle
