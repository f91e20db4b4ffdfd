#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "foundation/bytes/buffer_io.h"

namespace grindle {

// A message of the relay, or an entry of one of its frames.
struct SyncMessage {
    uint8_t code = 0;
    int sender = 0;
    BufferIO payload;
};

// [code][sender][sized payload]. Nothing, and nothing consumed, until all of it is there.
std::optional<SyncMessage> TryReadSyncMessage(BufferIO& input);
void WriteSyncMessage(BufferIO& output, uint8_t code, int sender, std::span<const uint8_t> payload);

}  // namespace grindle
