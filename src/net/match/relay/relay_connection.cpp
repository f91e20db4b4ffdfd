#include "net/match/relay/relay_connection.h"

#include "foundation/logging/logger.h"
#include "net/match/transport/vexa_sync_tcp_client.h"
#include "net/match/transport/vexa_udp_client.h"

namespace grindle {
namespace {

// The settings of one transport, with what is common to all of them.
template <class Settings>
Settings SettingsFrom(const TransportSettings& common) {
    Settings settings({common.host, common.port});
    settings.verbose = common.verbose;
    settings.logHandler = common.logHandler;
    settings.directReadCallback = common.directReadCallback;
    return settings;
}

}  // namespace

std::unique_ptr<IVexaSyncProtocolClient> MakeUdpTransport(const TransportSettings& settings) {
    return std::make_unique<VexaUdpClient>(SettingsFrom<VexaUdpClientSettings>(settings));
}
std::unique_ptr<IVexaSyncProtocolClient> MakeTcpTransport(const TransportSettings& settings) {
    return std::make_unique<VexaSyncTcpClient>(SettingsFrom<VexaTcpClientSettings>(settings));
}

RelayConnection::RelayConnection(const MakeTransport& makeTransport, const std::string& hostAndPort,
                                 const Clock& clock, bool verbose)
    : pingTracker_(std::make_shared<VexaSyncPingTracker>(clock)) {
    const HostAndPort address = GetHostAndPort(hostAndPort);
    TransportSettings settings{.host = address.host, .port = address.port, .verbose = verbose};
    settings.logHandler = [](std::string_view line) { Logger::LogCh("multiplayer", line); };
    settings.directReadCallback = [tracker = pingTracker_](std::span<const uint8_t> bytes) {
        tracker->Thread_TryReadPingResponse(bytes);
    };
    transport_ = makeTransport(settings);
    transport_->Connect();
}

void RelayConnection::Close() {
    // The transport may be closed from inside its own call, by a message that ends the match.
    if (const auto transport = std::exchange(transport_, nullptr)) transport->Close();
}

void RelayConnection::Send(uint8_t code, std::span<const uint8_t> message, bool reliable) {
    if (!transport_) return;
    output_.ResetPositionAndLength();
    output_.Write(code);
    output_.WriteSized(message);
    const std::vector<uint8_t> bytes = output_.GetBytes(0);
    reliable ? transport_->Send(bytes) : transport_->SendUnreliable(bytes);
}

void RelayConnection::PerformRead(const std::function<void(SyncMessage&)>& handler) {
    if (!transport_) return;
    pingTracker_->SendPingIfRequired([this](auto request) { transport_->Send(request); });
    transport_->ReadUsing([&](BufferIO& unread) {
        const int start = unread.Position();
        // Messages that came before the connection was lost count, too: one may end the match.
        while (transport_) {
            std::optional<SyncMessage> message = TryReadSyncMessage(unread);
            if (!message) break;
            handler(*message);
        }
        return unread.Position() - start;
    });
}

ConnectionStatus RelayConnection::GetStatus() const {
    return transport_ ? transport_->GetStatus() : ConnectionStatus();
}
NetworkStats RelayConnection::GetStats() const {
    return transport_ ? transport_->GetStats() : NetworkStats();
}

}  // namespace grindle
