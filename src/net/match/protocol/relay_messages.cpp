#include "net/match/protocol/relay_messages.h"

namespace grindle {

RelayWelcome RelayWelcome::Read(BufferIO input) {
    const int userId = input.ReadByte();
    return {userId, input.GetBytes(input.Position())};
}

RelayFrame RelayFrame::Read(BufferIO input) {
    const uint32_t number = input.ReadUint();
    return {number, std::move(input)};
}

RelayHistory RelayHistory::Read(BufferIO input) {
    RelayHistory history;
    history.msSinceServerStartedFirstFrame = input.ReadUint();
    history.hasMore = input.ReadBool();
    input.SkipRead(input.ReadUint());  // what the relay keeps about the room
    history.messages = input.ReadView(input.ReadUint());
    return history;
}

RelayGameOver RelayGameOver::Read(BufferIO input) {
    std::vector<uint8_t> result = input.ReadSizedBytes();
    return {std::move(result), input.ReadUint()};
}

}  // namespace grindle
