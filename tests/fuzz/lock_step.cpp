#include <cstdlib>
#include <vector>

#include "net/match/protocol/relay_messages.h"
#include "net/match/protocol/room_messages.h"

using namespace grindle;

namespace {

// Either a message or an Error, which the reader of the stream logs.
template <class Message>
void Read(std::span<const uint8_t> bytes) {
    try {
        if constexpr (requires { Message::Read(bytes); }) {
            Message::Read(bytes);
        } else {
            Message::Read(BufferIO(bytes));
        }
    } catch (const Error&) {
    }
}

}  // namespace

// Whatever a relay, a room or another player may send.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    const std::span<const uint8_t> bytes(data, size);
    Read<SyncRequest>(bytes);
    Read<SyncAnswer>(bytes);
    Read<StopVote>(bytes);
    Read<RoomHistoryPage>(bytes);
    Read<RelayWelcome>(bytes);
    Read<RelayFrame>(bytes);
    Read<RelayHistory>(bytes);
    Read<RelayGameOver>(bytes);

    BufferIO stream(bytes);
    size_t used = 0;
    while (const auto message = TryReadSyncMessage(stream)) {
        used += 3 + static_cast<size_t>(message->payload.Available());
    }
    if (used > size) std::abort();  // more than there was
    return 0;
}
