#pragma once

#include <memory>

#include "analytics/kinesis/event_dispatcher.h"
#include "analytics/kinesis/kinesis_implementation.h"
#include "analytics/kinesis/kinesis_message_queue.h"
#include "foundation/core/live.h"

namespace grindle {

// Keeps events in files and sends one after the other, the oldest first. What fails is tried again,
// without end: a file goes only when it has arrived.
class KinesisFireHoseAnalyticsImplementationV2 : public IKinesisImplementation, public Live {
  public:
    KinesisFireHoseAnalyticsImplementationV2(AnalyticsStore& store,
                                             const KinesisMessageQueue::Sizes& sizes,
                                             IEventDispatcher& dispatcher, const Clock& clock,
                                             bool shouldSendDispatchTime);

    void LogEvent(const std::string& json) override;
    void SendEvents() override;
    void Flush() override { SendEvents(); }
    bool IsSending() const override { return isSending_; }
    void Pause(bool paused) override;
    void Quit() override { queue_.WriteMemoryToDisk(); }
    void Purge() override { queue_.Purge(); }
    AnalyticsStats Stats() const override;

  private:
    void OnAnswered(const std::optional<DeliveryFailure>& failure);

    KinesisMessageQueue queue_;
    IEventDispatcher& dispatcher_;
    const Clock& clock_;
    const bool shouldSendDispatchTime_;
    bool isSending_ = false;
    AnalyticsStats stats_;
};

}  // namespace grindle
