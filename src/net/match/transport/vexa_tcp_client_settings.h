#pragma once

#include <chrono>
#include <optional>
#include <utility>

#include "net/match/transport/sync_transport.h"

namespace grindle {

struct VexaTcpClientSettings : TransportSettings {
    // The connection goes inside TLS when the port is the usual one for it, unless told otherwise.
    explicit VexaTcpClientSettings(HostAndPort relay, std::optional<bool> withSsl = std::nullopt)
        : TransportSettings{.host = std::move(relay.host),
                            .port = relay.port,
                            .timeOut = std::chrono::seconds(8)},
          useSsl(withSsl.value_or(relay.port == 443)) {}

    bool useSsl;
    // A device changes its network, or a relay is started again: for a moment nobody is there.
    std::chrono::milliseconds connectRetry{1000};
};

}  // namespace grindle
