#include "analytics/kinesis/kinesis_firehose_analytics_implementation_v2.h"

#include "analytics/kinesis/dispatch_times.h"
#include "foundation/logging/logger.h"

namespace grindle {

KinesisFireHoseAnalyticsImplementationV2::KinesisFireHoseAnalyticsImplementationV2(
    AnalyticsStore& store, const KinesisMessageQueue::Sizes& sizes, IEventDispatcher& dispatcher,
    const Clock& clock, bool shouldSendDispatchTime)
    : queue_(store, sizes, clock),
      dispatcher_(dispatcher),
      clock_(clock),
      shouldSendDispatchTime_(shouldSendDispatchTime) {
    Logger::DebugCh("Analytics/Kinesis", "V2 Setup");
}

void KinesisFireHoseAnalyticsImplementationV2::LogEvent(const std::string& json) {
    ++stats_.Events;
    queue_.Add(json);
}

void KinesisFireHoseAnalyticsImplementationV2::SendEvents() {
    if (isSending_ || !dispatcher_.MaySend()) return;
    const std::string* message = queue_.Outbound();
    if (!message) return;
    // The file stays as it is, so that each attempt tells its own time.
    std::string payload =
        shouldSendDispatchTime_ ? DispatchTimes::SetAllDispatchTimes(*message, clock_) : *message;
    stats_.BytesSent += static_cast<int64_t>(payload.size());
    isSending_ = true;
    dispatcher_.Send(std::move(payload), [this, life = Life()](const auto& failure) {
        if (life.Alive()) OnAnswered(failure);
    });
}

void KinesisFireHoseAnalyticsImplementationV2::OnAnswered(
    const std::optional<DeliveryFailure>& failure) {
    isSending_ = false;
    if (failure) {
        ++stats_.SendFailures;
        if (failure->isRefused) queue_.PutOutboundLast();
        return;
    }
    ++stats_.SendSuccesses;
    queue_.DeleteOutbound();
    SendEvents();
}

void KinesisFireHoseAnalyticsImplementationV2::Pause(bool paused) {
    if (!paused) return;
    queue_.WriteMemoryToDisk();
    SendEvents();
}

AnalyticsStats KinesisFireHoseAnalyticsImplementationV2::Stats() const {
    AnalyticsStats stats = stats_;
    stats.BytesQueued = queue_.Buffered() + queue_.Persisted();
    return stats;
}

}  // namespace grindle
