#pragma once

#include <cstdint>
#include <vector>

#include "net/match/protocol/sync_message.h"

namespace grindle {

// What a relay server sends. Reading throws when a field is cut off.

struct RelayWelcome {
    int userId = 0;
    std::vector<uint8_t> setup;  // a WorldSetupTO

    static RelayWelcome Read(BufferIO input);
};

struct RelayFrame {
    uint32_t number = 0;
    BufferIO entries;

    static RelayFrame Read(BufferIO input);
};

struct RelayHistory {
    uint32_t msSinceServerStartedFirstFrame = 0;
    bool hasMore = false;  // there is more, to be asked for
    BufferIO messages;

    static RelayHistory Read(BufferIO input);
};

struct RelayGameOver {
    std::vector<uint8_t> result;
    uint32_t msToNextRound = 0;

    static RelayGameOver Read(BufferIO input);
};

}  // namespace grindle
