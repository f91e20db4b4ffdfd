#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace grindle {

// Bytes that are only ever added to: the recording of a running match, a match that is still being
// downloaded. One thread appends while others read, without a lock: what was written never moves,
// and the length is published last.
class ByteLog {
  public:
    void Append(std::span<const uint8_t> bytes);
    int Length() const { return length_.load(std::memory_order_acquire); }
    // A copy of all bytes from a position on.
    std::vector<uint8_t> GetBytes(int startPosition) const;

  private:
    static constexpr int kChunkSize = 1 << 16;
    static constexpr int kMaxChunks = 1 << 13;  // half a gigabyte
    using Chunk = std::array<uint8_t, kChunkSize>;

    std::vector<std::unique_ptr<Chunk>> chunks_{kMaxChunks};
    std::atomic<int> length_{0};
};

}  // namespace grindle
