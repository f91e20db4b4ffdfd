#pragma once

#include <memory>

#include "analytics/kinesis/event_dispatcher.h"
#include "analytics/kinesis/kinesis_implementation.h"
#include "analytics/loggers/analytics_logger.h"
#include "foundation/platform/clock.h"

namespace grindle {

class AnalyticsStore;

struct KinesisFirehoseAnalyticsLoggerSettings {
    // Events wait in memory and go in batches (V1), or in files that survive a crash (V2).
    enum class KinesisImplementation { V1, V2 };

    int BatchSizeInBytes = 5120;
    KinesisImplementation implementation = KinesisImplementation::V1;
    bool SendEventDispatchTimes = false;
};

// Takes each event, as a line of JSON, to a delivery stream.
class KinesisFirehoseAnalyticsLogger : public AnalyticsLogger {
  public:
    KinesisFirehoseAnalyticsLogger(const KinesisFirehoseAnalyticsLoggerSettings& settings,
                                   std::unique_ptr<IEventDispatcher> dispatcher,
                                   AnalyticsStore& store, const Clock& clock = SystemClock());

    bool DebugStats = false;  // logs the figures with every attempt

    void LogEvent(const AnalyticEvent& event) override;
    void SendEvents() override;
    void Flush() override { implementation_->Flush(); }
    void OnFrame() override { dispatcher_->Work(); }
    void OnPaused(bool paused) override { implementation_->Pause(paused); }
    // The program ends. Events on their way may still arrive, if they do so soon.
    void OnQuit() override;
    const char* LogChannel() const override { return "Analytics/Kinesis"; }
    std::optional<AnalyticsStats> Stats() const override { return implementation_->Stats(); }
    void Purge() override { implementation_->Purge(); }

  private:
    const std::unique_ptr<IEventDispatcher> dispatcher_;
    std::unique_ptr<IKinesisImplementation> implementation_;
};

}  // namespace grindle
