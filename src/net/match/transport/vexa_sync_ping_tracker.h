#pragma once

#include <cstdint>
#include <functional>
#include <mutex>
#include <optional>
#include <span>

#include "foundation/platform/clock.h"

namespace grindle {

// Measures the way to the relay and back. The main thread sends the request; the network thread
// sees the answer the moment it arrives, however long the frame takes.
class VexaSyncPingTracker {
  public:
    explicit VexaSyncPingTracker(const Clock& clock = SystemClock()) : clock_(clock) {}

    int PingMs() const;  // 0 until the first answer

    // Starts anew for another connection, once the thread of the one before has ended.
    void Reset();
    void SendPingIfRequired(const std::function<void(std::span<const uint8_t> request)>& sender);

    // Has to be given every byte of the received stream, in order.
    void Thread_TryReadPingResponse(std::span<const uint8_t> bytes);

    // The time between pings; below 1 there are none. Only the main thread uses it.
    int pingEveryNMilliseconds = 0;

  private:
    void ReadHeaderByte(uint8_t byte);
    void OnPingReceived();

    const Clock& clock_;
    mutable std::mutex mutex_;  // over everything below; no other is taken inside
    std::optional<SteadyTime> lastPingReceivedTime_;
    std::optional<SteadyTime> pingSentTime_;
    int pingMs_ = 0;

    // Where in a message the stream has stopped: so far into its header, or before so much payload.
    int headerSize_ = 0;
    uint64_t payloadSize_ = 0;
};

}  // namespace grindle
