#include "net/match/transport/vexa_sync_ping_tracker.h"

#include <algorithm>

#include "net/match/protocol/input_sync_consts.h"

namespace grindle {
namespace {

constexpr uint8_t kRequest[] = {InputSyncConsts::REQUEST_PING, 0};  // without a payload
constexpr int kMinMilliseconds = 500;

}  // namespace

int VexaSyncPingTracker::PingMs() const {
    const std::lock_guard lock(mutex_);
    return pingMs_;
}

void VexaSyncPingTracker::Reset() {
    const std::lock_guard lock(mutex_);
    pingSentTime_.reset();
    pingMs_ = 0;
    headerSize_ = 0;
    payloadSize_ = 0;
}

void VexaSyncPingTracker::SendPingIfRequired(
    const std::function<void(std::span<const uint8_t> request)>& sender) {
    if (pingEveryNMilliseconds < 1) return;
    const std::chrono::milliseconds pause(std::max(pingEveryNMilliseconds, kMinMilliseconds));
    {
        const std::lock_guard lock(mutex_);
        const SteadyTime now = clock_.SteadyNow();
        if (pingSentTime_ || (lastPingReceivedTime_ && now - *lastPingReceivedTime_ < pause))
            return;
        pingSentTime_ = now;
    }
    sender(kRequest);
}

// A message is a code, a sender, the payload's size as a varint, and the payload.
void VexaSyncPingTracker::Thread_TryReadPingResponse(std::span<const uint8_t> bytes) {
    const std::lock_guard lock(mutex_);
    while (!bytes.empty()) {
        if (headerSize_ == 0 && payloadSize_ > 0) {
            const auto skipped = std::min<uint64_t>(payloadSize_, bytes.size());
            payloadSize_ -= skipped;
            bytes = bytes.subspan(skipped);
        } else {
            ReadHeaderByte(bytes.front());
            bytes = bytes.subspan(1);
        }
    }
}

void VexaSyncPingTracker::ReadHeaderByte(uint8_t byte) {
    const int index = headerSize_++;
    if (index == 0 && byte == InputSyncConsts::RESPONSE_PING) OnPingReceived();
    if (index < 2) return;
    payloadSize_ |= uint64_t{byte & 0x7Fu} << (7 * (index - 2));
    const bool isLast = byte < 0x80 || index == 6;
    if (isLast) headerSize_ = 0;
}

void VexaSyncPingTracker::OnPingReceived() {
    if (!pingSentTime_) return;
    const SteadyTime now = clock_.SteadyNow();
    pingMs_ = static_cast<int>((now - *pingSentTime_) / std::chrono::milliseconds(1));
    lastPingReceivedTime_ = now;
    pingSentTime_.reset();
}

}  // namespace grindle
