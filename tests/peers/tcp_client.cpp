#include "peers/tcp_client.h"

#include <algorithm>
#include <array>
#include <random>

#include "foundation/sockets/socket_error.h"

namespace grindle {

void TcpClient::Send(std::span<const uint8_t> bytes, const Trouble& trouble) {
    leaves_ |= trouble.hangUp;
    if (trouble.silent || isMute_) return;
    Part part{SteadyTime::clock::now() + std::chrono::milliseconds(int64_t(trouble.slow * 1000)),
              {bytes.begin(), bytes.end()},
              trouble.singleBytes};
    if (trouble.garbage) {
        std::ranges::generate(part.bytes, [random = std::mt19937(7)]() mutable {
            return static_cast<uint8_t>(random());
        });
    }
    if (trouble.half) {
        part.bytes.resize(part.bytes.size() / 2);
        isMute_ = true;
    }
    // Answers are sorted by when they are due: one service that is slow holds up no other.
    parts_.insert(std::ranges::upper_bound(parts_, part.due, {}, &Part::due), std::move(part));
}

bool TcpClient::Read(std::vector<uint8_t>& bytes) {
    try {
        std::array<uint8_t, 4096> buffer;
        while (const size_t count = stream_.Read(buffer)) {
            bytes.insert(bytes.end(), buffer.begin(), buffer.begin() + count);
        }
        return !stream_.Ended() || !bytes.empty();
    } catch (const SocketError&) {
        return false;
    }
}

bool TcpClient::WriteParts() {
    try {
        while (!parts_.empty() && parts_.front().due <= SteadyTime::clock::now()) {
            Part& part = parts_.front();
            const size_t most = part.singly ? 1 : part.bytes.size();
            const size_t count = stream_.Write(std::span(part.bytes).first(most));
            part.bytes.erase(part.bytes.begin(), part.bytes.begin() + count);
            const bool waits = part.singly || count < most;
            if (part.bytes.empty()) parts_.pop_front();
            if (waits) break;
        }
        return true;
    } catch (const SocketError&) {
        return false;
    }
}

}  // namespace grindle
