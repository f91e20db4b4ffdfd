#include "net/match/protocol/sync_message.h"

namespace grindle {

std::optional<SyncMessage> TryReadSyncMessage(BufferIO& input) {
    constexpr int kShortest = 3;
    if (input.Available() < kShortest) return {};
    const int start = input.Position();
    const uint8_t code = input.ReadByte();
    const int sender = input.ReadByte();
    uint32_t length = 0;
    if (!input.TryReadUint(length) || length > static_cast<uint32_t>(input.Available())) {
        input.SetPosition(start);
        return {};
    }
    return SyncMessage{code, sender, input.ReadView(length)};
}

void WriteSyncMessage(BufferIO& output, uint8_t code, int sender,
                      std::span<const uint8_t> payload) {
    output.Write(code);
    output.Write(static_cast<uint8_t>(sender));
    output.WriteSized(payload);
}

}  // namespace grindle
