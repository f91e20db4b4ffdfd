#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "foundation/bytes/buffer_io.h"
#include "foundation/core/error_codes.h"
#include "foundation/core/errors.h"
#include "foundation/logging/logger.h"

namespace grindle {

// A message of the relay, or an entry of one of its frames.
struct SyncMessage {
    uint8_t code = 0;
    int sender = 0;
    BufferIO payload;
};

// Reads [code][sender][sized payload]. Nothing, and nothing consumed, until all of it is there.
std::optional<SyncMessage> TryReadSyncMessage(BufferIO& input);
void WriteSyncMessage(BufferIO& output, uint8_t code, int sender, std::span<const uint8_t> payload);

// Reads a message from outside: a broken one is logged and gives nothing.
template <class Message, class Bytes>
std::optional<Message> TryRead(const Bytes& bytes) {
    try {
        return Message::Read(bytes);
    } catch (const Error& error) {
        Logger::ErrorCh("multiplayer", ErrorCodes::MultiplayerComms, "Broken message:", error);
        return {};
    }
}

}  // namespace grindle
