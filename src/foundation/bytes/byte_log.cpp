/*
 * Stores a growing series of bytes in chunks that are made when the series reaches them. The table
 * of chunks has its full size from the start, so it never moves under a reader. Append fills
 * chunks first and then stores the length with release; GetBytes loads it with acquire and stays
 * below it.
 */
#include "foundation/bytes/byte_log.h"

#include <algorithm>

#include "foundation/core/errors.h"

namespace grindle {

void ByteLog::Append(std::span<const uint8_t> bytes) {
    int length = length_.load(std::memory_order_relaxed);
    while (!bytes.empty()) {
        const int used = length % kChunkSize;
        const auto index = static_cast<size_t>(length / kChunkSize);
        // Throwing here leaves the old length published, so readers see nothing of the failed
        // append.
        if (index >= chunks_.size()) throw OverflowError("Byte log is full.");
        if (used == 0) chunks_[index] = std::make_unique<Chunk>();
        // At length 65530, ten bytes are split into 6 and 4.
        const size_t count = std::min(bytes.size(), static_cast<size_t>(kChunkSize - used));
        std::copy_n(bytes.begin(), count, chunks_[index]->begin() + used);
        bytes = bytes.subspan(count);
        length += static_cast<int>(count);
    }
    length_.store(length, std::memory_order_release);
}

std::vector<uint8_t> ByteLog::GetBytes(int startPosition) const {
    // Read once, so bytes appended during the copy are left out.
    const int length = Length();
    std::vector<uint8_t> bytes;
    bytes.reserve(static_cast<size_t>(std::max(0, length - startPosition)));
    for (int at = startPosition; at < length;) {
        const int used = at % kChunkSize;
        const int count = std::min(length - at, kChunkSize - used);
        const uint8_t* from = chunks_[static_cast<size_t>(at / kChunkSize)]->data() + used;
        bytes.insert(bytes.end(), from, from + count);
        at += count;
    }
    return bytes;
}

}  // namespace grindle
