#include "analytics/kinesis/event_send_behaviours.h"

#include <ctime>

namespace grindle {

bool TotalBytesEventSendBehaviour::ShouldSend(const EventQueue& events) {
    size_t bytes = 0;
    for (const std::string& event : events) {
        bytes += event.size();
        if (bytes >= bytesToSendThreshold_) return true;
    }
    return false;
}

UtcTime TimeIntervalEventSendBehaviour::GetNow() const {
    const UtcTime now = clock_.UtcNow();
    const std::time_t seconds = std::chrono::system_clock::to_time_t(
        std::chrono::time_point_cast<std::chrono::system_clock::duration>(now));
    std::tm local{};
    localtime_r(&seconds, &local);
    return now + std::chrono::seconds(local.tm_gmtoff);
}

bool TimeIntervalEventSendBehaviour::ShouldSend(const EventQueue&) {
    return !lastSendTime_ || GetNow() - *lastSendTime_ >= interval_;
}

void TimeIntervalEventSendBehaviour::NotifyOfSend() {
    lastSendTime_ = GetNow();
}

std::vector<std::string> DequeueEventBatch(EventQueue& events, size_t maximumBytes) {
    std::vector<std::string> batch;
    size_t bytes = 0;
    while (!events.empty() && (batch.empty() || bytes + events.front().size() <= maximumBytes)) {
        bytes += events.front().size();
        batch.push_back(std::move(events.front()));
        events.pop_front();
    }
    return batch;
}

}  // namespace grindle
