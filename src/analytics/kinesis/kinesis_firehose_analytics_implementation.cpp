#include "analytics/kinesis/kinesis_firehose_analytics_implementation.h"

#include <algorithm>

#include "analytics/analytics_store.h"
#include "analytics/kinesis/dispatch_times.h"

namespace grindle {

KinesisFirehoseAnalyticsImplementation::KinesisFirehoseAnalyticsImplementation(
    AnalyticsStore& store, size_t batchSizeInBytes, SendBehaviours sendBehaviours,
    IEventDispatcher& dispatcher, const Clock& clock, bool shouldSendDispatchTime)
    : store_(store),
      batchSize_(batchSizeInBytes),
      sendBehaviours_(std::move(sendBehaviours)),
      dispatcher_(dispatcher),
      clock_(clock),
      shouldSendDispatchTime_(shouldSendDispatchTime),
      persistance_(store.EventFolder()),
      queue_(persistance_.Load()) {
    persistance_.Clear();
}

void KinesisFirehoseAnalyticsImplementation::LogEvent(const std::string& json) {
    queue_.push_back(json);
}

bool KinesisFirehoseAnalyticsImplementation::ShouldSendEvents() const {
    return !outbound_.empty() || sendBehaviours_.empty() || forceSend_ ||
           std::ranges::any_of(sendBehaviours_,
                               [&](const auto& each) { return each->ShouldSend(queue_); });
}

void KinesisFirehoseAnalyticsImplementation::SendEvents() {
    if (isSending_ || !dispatcher_.MaySend() || !ShouldSendEvents()) return;
    if (outbound_.empty()) outbound_ = DequeueEventBatch(queue_, batchSize_);
    if (outbound_.empty() || !store_.KeepEventNumber()) return;
    std::string payload = CreatePayload();
    stats_.BytesSent += static_cast<int64_t>(payload.size());
    isSending_ = true;
    dispatcher_.Send(std::move(payload), [this, life = Life()](const auto& failure) {
        if (life.Alive()) OnAnswered(failure);
    });
    for (const auto& behaviour : sendBehaviours_) behaviour->NotifyOfSend();
}

std::string KinesisFirehoseAnalyticsImplementation::CreatePayload() const {
    std::string lines;
    for (const std::string& event : outbound_) lines += event + "\n";
    return shouldSendDispatchTime_ ? DispatchTimes::SetAllDispatchTimes(lines, clock_) : lines;
}

void KinesisFirehoseAnalyticsImplementation::OnAnswered(
    const std::optional<DeliveryFailure>& failure) {
    isSending_ = false;
    if (failure) {
        ++stats_.SendFailures;
        return;
    }
    ++stats_.SendSuccesses;
    outbound_.clear();
    if (isPaused_) Save();
    SendEvents();
}

void KinesisFirehoseAnalyticsImplementation::Save() const {
    if (!store_.KeepEventNumber()) return;
    EventQueue events(outbound_.begin(), outbound_.end());
    events.insert(events.end(), queue_.begin(), queue_.end());
    persistance_.Save(events);
}

void KinesisFirehoseAnalyticsImplementation::Pause(bool paused) {
    isPaused_ = paused;
    paused ? Save() : persistance_.Clear();
}

void KinesisFirehoseAnalyticsImplementation::Purge() {
    stats_.Reset();
    queue_.clear();
    persistance_.Clear();
}

AnalyticsStats KinesisFirehoseAnalyticsImplementation::Stats() const {
    AnalyticsStats stats = stats_;
    stats.Events = static_cast<int32_t>(queue_.size());
    for (const std::string& event : queue_) stats.BytesQueued += static_cast<int64_t>(event.size());
    return stats;
}

}  // namespace grindle
