#include "net/backend/gateway/network_call.h"

namespace grindle {

void NetworkCall::Cancel(NetworkCallCancelledReason reason) {
    if (HasEnded()) return;
    status_ = NetworkCallStatus::Cancelled;
    cancelledReason_ = reason;
    if (listener_.onCancelled) listener_.onCancelled();
}

std::vector<uint8_t> NetworkCall::PrepareToSend(const Clock& clock,
                                                std::chrono::milliseconds timeOut) {
    status_ = NetworkCallStatus::Sent;
    ++sends_;
    sentAt_ = clock.SinceBoot();
    const std::chrono::milliseconds own(listener_.timeoutMilliseconds);
    expiryTime_ = clock.UtcNow() + (own.count() >= 1 ? own : timeOut);
    return MakeFrame(header_, payload_);
}

void NetworkCall::ProcessResponse(const NetworkResponse& response) {
    if (HasEnded()) return;
    status_ = NetworkCallStatus::Received;
    if (listener_.onResponse) listener_.onResponse(response);
}

}  // namespace grindle
