#include "net/match/protocol/play_frame.h"

namespace grindle {

void PlayFrame(const Weak<IInputSyncReaderDelegate>& reader, int number,
               std::span<const uint8_t> entries, std::span<SyncMessage> messages) {
    if (reader) Guarded([&] { reader->OnFrameStart(number, entries); });
    for (SyncMessage& message : messages) {
        if (!reader) return;
        Guarded([&] { reader->OnFrameMessage(message.sender, message.code, message.payload); });
    }
    if (reader) Guarded([&] { reader->OnFrameEnd(); });
}

}  // namespace grindle
