/*
 * Feeds a list of messages to WorldIO as one frame: first the start with all of them packed
 * together, then each message in list order from a buffer of its own, then the end.
 */
#include "simulation/io/frame_input.h"

#include "foundation/bytes/buffer_io.h"
#include "simulation/io/world_io.h"

namespace grindle {

void ApplyFrame(WorldIO& io, int frame, const std::vector<FrameMessage>& messages) {
    BufferIO entries;
    for (const FrameMessage& message : messages) {
        entries.Write(message.code);
        entries.Write(static_cast<uint8_t>(message.sender));
        entries.WriteSized(message.payload);
    }
    io.OnFrameStart(frame, entries.GetBytes(0));
    for (const FrameMessage& message : messages) {
        BufferIO payload(message.payload);
        io.OnFrameMessage(message.sender, message.code, payload);
    }
    io.OnFrameEnd();
}

}  // namespace grindle
