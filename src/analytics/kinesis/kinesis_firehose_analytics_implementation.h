#pragma once

#include <memory>
#include <vector>

#include "analytics/kinesis/event_dispatcher.h"
#include "analytics/kinesis/event_send_behaviours.h"
#include "analytics/kinesis/file_system_event_persistance.h"
#include "analytics/kinesis/kinesis_implementation.h"
#include "foundation/core/live.h"

namespace grindle {

class AnalyticsStore;

// Keeps events in memory and sends them in batches, as soon as there are enough or the last time is
// long ago. While the player is away they lie in a file, too.
class KinesisFirehoseAnalyticsImplementation : public IKinesisImplementation, public Live {
  public:
    using SendBehaviours = std::vector<std::unique_ptr<IEventSendBehaviour>>;

    // Without any behaviour all is sent at once.
    KinesisFirehoseAnalyticsImplementation(AnalyticsStore& store, size_t batchSizeInBytes,
                                           SendBehaviours sendBehaviours,
                                           IEventDispatcher& dispatcher, const Clock& clock,
                                           bool shouldSendDispatchTime);

    void LogEvent(const std::string& json) override;
    void SendEvents() override;
    // Everything is sent from then on, and nothing waits any more.
    void Flush() override { forceSend_ = true; }
    bool IsSending() const override { return isSending_; }
    void Pause(bool paused) override;
    void Quit() override { Save(); }
    void Purge() override;
    AnalyticsStats Stats() const override;

  private:
    bool ShouldSendEvents() const;
    std::string CreatePayload() const;
    void OnAnswered(const std::optional<DeliveryFailure>& failure);
    // Writes all events that have not arrived.
    void Save() const;

    AnalyticsStore& store_;
    const size_t batchSize_;
    const SendBehaviours sendBehaviours_;
    IEventDispatcher& dispatcher_;
    const Clock& clock_;
    const bool shouldSendDispatchTime_;
    const FileSystemEventPersistance persistance_;

    EventQueue queue_;
    std::vector<std::string> outbound_;  // until they have arrived
    bool isSending_ = false;
    bool isPaused_ = false;
    bool forceSend_ = false;
    AnalyticsStats stats_;
};

}  // namespace grindle
