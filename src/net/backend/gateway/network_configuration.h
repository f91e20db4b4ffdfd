#pragma once

#include <chrono>
#include <string>

#include "foundation/sockets/socket_address.h"

namespace grindle {

// How to reach the gateway, and how patient to be with it.
struct NetworkConfiguration {
    using Time = std::chrono::milliseconds;

    std::string host;
    int port = 443;
    bool useSsl = true;
    bool useCompression = true;
    Time connectionTimeout{15'000};  // without progress, while it connects
    Time responseTimeout{25'000};    // for calls that say nothing else
    Time soReadTimeout{25'000};      // inside a frame that has begun
    Time soWriteTimeout{25'000};
    int retryCount = 3;           // attempts after the first of a series
    Time keepAliveTimer{10'000};  // asks for a sign of life after as long without a call; 0: never
    Time retryWaitTime{2'000};    // before each further attempt but the first
    Time timeTravelTolerance{500};  // how far the device's clock may jump back

    // Only a gateway on this device may be spoken to in the clear.
    bool UsesSsl() const { return useSsl || !IsThisDevice(host); }
};

}  // namespace grindle
