#pragma once

#include <deque>
#include <span>
#include <vector>

#include "foundation/sockets/tcp_stream.h"
#include "peers/switches.h"

namespace grindle {

// One client of the test services over TCP. What he does not take at once waits here.
class TcpClient {
  public:
    explicit TcpClient(FileDescriptor socket) : stream_(std::move(socket)) {}

    // Hands over what the client says. False once he has hung up, or was hung up on.
    template <class OnBytes>
    bool Work(const OnBytes& onBytes) {
        std::vector<uint8_t> bytes;
        if (!Read(bytes)) return false;
        if (!bytes.empty()) onBytes(std::span<const uint8_t>(bytes));
        return !leaves_ && WriteParts();
    }

    void Send(std::span<const uint8_t> bytes, const Trouble& trouble = {});
    bool HasUnsent() const { return !parts_.empty(); }

  private:
    struct Part {
        SteadyTime due;
        std::vector<uint8_t> bytes;
        bool singly;
    };

    bool Read(std::vector<uint8_t>& bytes);
    bool WriteParts();

    TcpStream stream_;
    std::deque<Part> parts_;
    bool leaves_ = false;
    bool isMute_ = false;
};

}  // namespace grindle
