#pragma once

#include <chrono>
#include <utility>

#include "net/match/transport/sync_transport.h"

namespace grindle {

struct VexaUdpClientSettings : TransportSettings {
    explicit VexaUdpClientSettings(HostAndPort relay)
        : TransportSettings{.host = std::move(relay.host),
                            .port = relay.port,
                            .timeOut = std::chrono::seconds(8)} {}

    std::chrono::milliseconds connectRetry{1000};  // until the first chunk is sent again
    std::chrono::milliseconds resendDelay{100};    // until any other chunk is
    std::chrono::milliseconds acknowledgementDelay{150};
    std::chrono::milliseconds keepAlivePing{1000};
    // The size of full chunks, and of datagrams that carry several.
    int targetSendNumBytes = 1024;
};

}  // namespace grindle
