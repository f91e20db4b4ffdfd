#include "net/match/transport/sync_transport.h"

#include <charconv>

#include "foundation/core/errors.h"

namespace grindle {

bool ConnectionStatus::Fail(ConnectionErrors reason, const std::string& systemSaid) {
    if (state == ConnectionState::NotConnected) return false;
    state = ConnectionState::NotConnected;
    if (error == ConnectionErrors::None) {
        error = reason;
        exception = systemSaid;
    }
    return true;
}

NetworkStats NetworkStats::GetCombined(const NetworkStats& other) const {
    return {
        .numOfResends = numOfResends + other.numOfResends,
        .numOfPacketSkips = numOfPacketSkips + other.numOfPacketSkips,
        .numOfDupes = numOfDupes + other.numOfDupes,
        .totalBytesReceived = totalBytesReceived + other.totalBytesReceived,
        .totalBytesSent = totalBytesSent + other.totalBytesSent,
        .totalDupeSize = totalDupeSize + other.totalDupeSize,
        .packetsSent = packetsSent + other.packetsSent,
        .packetsReceived = packetsReceived + other.packetsReceived,
    };
}

HostAndPort GetHostAndPort(std::string_view text) {
    const size_t colon = text.rfind(':');
    if (colon == std::string_view::npos || colon == 0) return {};
    const std::string_view digits = text.substr(colon + 1);
    int port = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), port);
    if (error != std::errc() || end != digits.data() + digits.size()) {
        throw ArgumentError("Not a port number: " + std::string(digits));
    }
    return {std::string(text.substr(0, colon)), port};
}

}  // namespace grindle
