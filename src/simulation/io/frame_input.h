#pragma once

#include <cstdint>
#include <vector>

namespace grindle {

class WorldIO;

// One message of a frame, as it travels.
struct FrameMessage {
    int sender;
    uint8_t code;
    std::vector<uint8_t> payload;
};

// Plays a frame that was put together here instead of by a relay.
void ApplyFrame(WorldIO& io, int frame, const std::vector<FrameMessage>& messages);

}  // namespace grindle
