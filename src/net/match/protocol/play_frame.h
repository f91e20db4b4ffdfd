#pragma once

#include <span>

#include "foundation/core/live.h"
#include "foundation/logging/logger.h"
#include "net/match/contract/input_sync_reader_delegate.h"
#include "net/match/protocol/sync_message.h"

namespace grindle {

// Runs one step of a frame; a fault there must not end the reading of all that follows.
template <class Action>
void Guarded(const Action& action) {
    try {
        action();
    } catch (const std::exception& error) {
        Logger::Error(Logger::CreateErrorHash(error.what()), error.what());
    }
}

// Hands a frame to its reader, who may go in the middle of it. What a message or the step of the
// world throws costs only itself: the frame is finished as on all other devices.
void PlayFrame(const Weak<IInputSyncReaderDelegate>& reader, int number,
               std::span<const uint8_t> entries, std::span<SyncMessage> messages);

}  // namespace grindle
