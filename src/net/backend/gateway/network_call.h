#pragma once

#include <functional>
#include <memory>
#include <string>

#include "foundation/core/live.h"
#include "foundation/platform/clock.h"
#include "net/backend/gateway/frames.h"

namespace grindle {

enum class NetworkCallStatus { Queued, Sent, Received, Cancelled };
enum class NetworkCallCancelledReason {
    Unknown,
    DisconnectedBeforeSent,
    DisconnectedBeforeReceivedReply,
    DisconnectedBeforeProcessedReply,
    ApplicationRequestedCancellation,
    NeverAnswered
};

// Who waits for the answer to a call. At most one of the two is called, on the main thread.
struct NetworkResponseListener {
    std::function<void(const NetworkResponse&)> onResponse;
    // There is no answer. A call that lacks this is kept when the gateway cannot be reached.
    std::function<void()> onCancelled;
    int timeoutMilliseconds = 0;  // below 1 the client's own time-out counts
    // How often it goes out while nobody answers and the connection holds.
    static constexpr int kMostSends = 4;
    int mostSends = kMostSends;
};

// A message to the gateway on its way, and what has become of it.
class NetworkCall {
  public:
    NetworkCall(ClientServerMessageHeader header, std::vector<uint8_t> payload,
                NetworkResponseListener listener)
        : header_(std::move(header)),
          payload_(std::move(payload)),
          listener_(std::move(listener)) {}

    NetworkCallStatus Status() const { return status_; }
    NetworkCallCancelledReason CancelledReason() const { return cancelledReason_; }
    // Ends the call, unless it has ended already.
    void Cancel(NetworkCallCancelledReason reason =
                    NetworkCallCancelledReason::ApplicationRequestedCancellation);

  private:
    friend class QZNetwork;

    bool HasEnded() const {
        return status_ == NetworkCallStatus::Received || status_ == NetworkCallStatus::Cancelled;
    }
    // The call as a frame. The answer is overdue after the time-out.
    std::vector<uint8_t> PrepareToSend(const Clock& clock, std::chrono::milliseconds timeOut);
    void ProcessResponse(const NetworkResponse& response);

    ClientServerMessageHeader header_;
    const std::vector<uint8_t> payload_;
    NetworkResponseListener listener_;
    NetworkCallStatus status_ = NetworkCallStatus::Queued;
    int sends_ = 0;
    Ticks sentAt_{0};  // the last time, counted from the start of the device
    NetworkCallCancelledReason cancelledReason_ = NetworkCallCancelledReason::Unknown;
    UtcTime expiryTime_;
};
using NetworkCallPtr = std::shared_ptr<NetworkCall>;

}  // namespace grindle
