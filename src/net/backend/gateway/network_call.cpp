#include "net/backend/gateway/network_call.h"

namespace grindle {

void NetworkCall::Cancel(NetworkCallCancelledReason reason) {
    if (HasEnded()) return;
    status_ = NetworkCallStatus::Cancelled;
    cancelledReason_ = reason;
    if (listener_.onCancelled) listener_.onCancelled();
}

std::vector<uint8_t> NetworkCall::PrepareToSend(UtcTime now, std::chrono::milliseconds timeOut) {
    status_ = NetworkCallStatus::Sent;
    ++sends_;
    expiryTime_ = now + (listener_.timeoutMilliseconds >= 1
                             ? std::chrono::milliseconds(listener_.timeoutMilliseconds)
                             : timeOut);
    return MakeFrame(header_, payload_);
}

void NetworkCall::ProcessResponse(const NetworkResponse& response) {
    if (HasEnded()) return;
    status_ = NetworkCallStatus::Received;
    if (listener_.onResponse) listener_.onResponse(response);
}

}  // namespace grindle
