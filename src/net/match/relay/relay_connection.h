#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "net/match/protocol/sync_message.h"
#include "net/match/transport/sync_transport.h"
#include "net/match/transport/vexa_sync_ping_tracker.h"

namespace grindle {

struct MatchJoinInfoTO;

// One connection to a relay server: cuts its stream into messages and measures the ping. It starts
// connecting when it is made and is used up when it is lost.
class RelayConnection {
  public:
    using MakeTransport =
        std::function<std::unique_ptr<IVexaSyncProtocolClient>(const TransportSettings& settings)>;

    // Starts to connect; throws an ArgumentError when the address is none.
    RelayConnection(const MakeTransport& makeTransport, const std::string& hostAndPort,
                    const Clock& clock, bool verbose);
    ~RelayConnection() { Close(); }

    void Send(uint8_t code, std::span<const uint8_t> message, bool reliable = true);
    // Hands over every message that is there. The handler may close the connection.
    void PerformRead(const std::function<void(SyncMessage&)>& handler);
    void Close();

    ConnectionStatus GetStatus() const;
    NetworkStats GetStats() const;
    int PingMs() const { return pingTracker_->PingMs(); }
    void SetPingInterval(int ms) { pingTracker_->pingEveryNMilliseconds = ms; }

  private:
    const std::shared_ptr<VexaSyncPingTracker> pingTracker_;  // the network thread has it too
    std::unique_ptr<IVexaSyncProtocolClient> transport_;      // none once it is closed
    BufferIO output_{512};
};

// The transports of this program.
std::unique_ptr<IVexaSyncProtocolClient> MakeUdpTransport(const TransportSettings& settings);
std::unique_ptr<IVexaSyncProtocolClient> MakeTcpTransport(const TransportSettings& settings);

}  // namespace grindle
