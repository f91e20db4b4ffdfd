#include "analytics/kinesis/kinesis_firehose_analytics_logger.h"

#include <thread>

#include "analytics/analytic_text.h"
#include "analytics/kinesis/kinesis_firehose_analytics_implementation.h"
#include "analytics/kinesis/kinesis_firehose_analytics_implementation_v2.h"
#include "foundation/logging/logger.h"

namespace grindle {
namespace {

using LoggerSettings = KinesisFirehoseAnalyticsLoggerSettings;

std::unique_ptr<IKinesisImplementation> Construct(const LoggerSettings& settings,
                                                  IEventDispatcher& dispatcher,
                                                  AnalyticsStore& store, const Clock& clock) {
    if (settings.implementation == LoggerSettings::KinesisImplementation::V2) {
        return std::make_unique<KinesisFireHoseAnalyticsImplementationV2>(
            store, KinesisMessageQueue::Sizes{.MaxBufferSize = settings.BatchSizeInBytes},
            dispatcher, clock, settings.SendEventDispatchTimes);
    }
    const auto size = static_cast<size_t>(settings.BatchSizeInBytes);
    KinesisFirehoseAnalyticsImplementation::SendBehaviours behaviours;
    behaviours.push_back(std::make_unique<TotalBytesEventSendBehaviour>(size));
    behaviours.push_back(
        std::make_unique<TimeIntervalEventSendBehaviour>(std::chrono::minutes(1), clock));
    return std::make_unique<KinesisFirehoseAnalyticsImplementation>(
        store, size, std::move(behaviours), dispatcher, clock, settings.SendEventDispatchTimes);
}

}  // namespace

KinesisFirehoseAnalyticsLogger::KinesisFirehoseAnalyticsLogger(
    const LoggerSettings& settings, std::unique_ptr<IEventDispatcher> dispatcher,
    AnalyticsStore& store, const Clock& clock)
    : dispatcher_(std::move(dispatcher)),
      implementation_(Construct(settings, *dispatcher_, store, clock)) {}

void KinesisFirehoseAnalyticsLogger::LogEvent(const AnalyticEvent& event) {
    if (Enabled()) implementation_->LogEvent(ToJson(event.Params));
}

void KinesisFirehoseAnalyticsLogger::SendEvents() {
    implementation_->SendEvents();
    if (DebugStats) Logger::DebugCh(LogChannel(), "Stats", implementation_->Stats());
}

void KinesisFirehoseAnalyticsLogger::OnQuit() {
    constexpr std::chrono::seconds kPatience{1};
    const SteadyTime end = SystemClock().SteadyNow() + kPatience;
    while (implementation_->IsSending() && SystemClock().SteadyNow() < end) {
        dispatcher_->Work();
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    implementation_->Quit();
}

}  // namespace grindle
