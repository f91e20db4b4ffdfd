#include "analytics/loggers/analytics_logger_manager.h"

#include "analytics/analytic_text.h"
#include "analytics/game_application_analytics.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "foundation/logging/logger.h"
#include "foundation/platform/developer_run.h"

namespace grindle {
namespace {
constexpr const char* kChannel = "Analytics";
}

void AnalyticsLoggerManager::Inject(Container& app) {
    application_ = &app.Get<GameApplicationAnalytics>();
    paused_ =
        Connection(GetEngine().application.Paused, Bind<&AnalyticsLoggerManager::OnPaused>(this));
}

void AnalyticsLoggerManager::Add(std::string_view name, std::unique_ptr<AnalyticsLogger> logger,
                                 std::unique_ptr<AnalyticsMapper> mapper) {
    Logger::DebugCh(kChannel, "Adding new Logger of type '" + std::string(name) + "'");
    loggers_.push_back({std::move(logger), std::move(mapper)});
}

void AnalyticsLoggerManager::WarnOfSecond(std::string_view name) {
    Logger::WarnCh(kChannel, "Unable to add analytics logger of type " + std::string(name) +
                                 " as one already exists.");
}

void AnalyticsLoggerManager::ForEach(const char* where,
                                     const std::function<void(const Entry& entry)>& call) const {
    for (const Entry& entry : loggers_) {
        try {
            call(entry);
        } catch (const std::exception& error) {
            Logger::DebugCh(kChannel, where, error);
        }
    }
}

void AnalyticsLoggerManager::OnUpdate() {
    for (const Entry& entry : loggers_) entry.logger->OnFrame();
    if (!isRunning_ || !application_->ShouldSendAnalytics()) return;
    DeliverOldest();
    sincePosting_ += GetEngine().time.delta;
    if (sincePosting_ <= POSTING_INTERVAL_SECS) return;
    sincePosting_ -= POSTING_INTERVAL_SECS;
    SendEvents(false);
}

void AnalyticsLoggerManager::LogEvent(const AnalyticEvent& event) {
    if (isRunning_) queue_.push_back(event);
}

void AnalyticsLoggerManager::DeliverOldest() {
    if (queue_.empty()) return;
    AnalyticEvent event = std::move(queue_.front());
    queue_.pop_front();
    ForEach("Exception in analytics log event", [&](const Entry& entry) {
        if (entry.mapper) entry.mapper->MapEvents(event);
        const char* channel = entry.logger->LogChannel();
        if (IsDeveloperRun()) {
            Logger::DebugCh(channel, channel, event.EventName, "\n", ToJson(event.Params));
        }
        entry.logger->LogEvent(event);
    });
}

void AnalyticsLoggerManager::SendEvents(bool flush) const {
    ForEach("Exception in analytics send events", [&](const Entry& entry) {
        if (flush) entry.logger->Flush();
        if (entry.logger->Enabled()) entry.logger->SendEvents();
    });
}

void AnalyticsLoggerManager::StartSession(const std::string& uniqueDeviceId) {
    if (isRunning_) return;
    Logger::LogCh(kChannel, "Start Session", uniqueDeviceId);
    ForEach("Exception in analytics loop",
            [](const Entry& entry) { entry.logger->StartSession(); });
    sincePosting_ = 0;
    isRunning_ = true;
}

void AnalyticsLoggerManager::EndSession() {
    if (!isRunning_) return;
    if (!queue_.empty() && application_->ShouldSendAnalytics()) {
        while (!queue_.empty()) DeliverOldest();
        SendEvents(true);
    }
    ForEach("Exception in ending session", [](const Entry& entry) { entry.logger->EndSession(); });
    isRunning_ = false;
}

void AnalyticsLoggerManager::OnLoggedIn(const std::string& varnel, const std::string& appVersion) {
    ForEach("Exception in logging in",
            [&](const Entry& entry) { entry.logger->OnLoggedIn(varnel, appVersion); });
}

void AnalyticsLoggerManager::OnPaused(bool paused) {
    ForEach("Exception in pausing", [&](const Entry& entry) { entry.logger->OnPaused(paused); });
}

void AnalyticsLoggerManager::OnDestroy() {
    EndSession();
    ForEach("Exception in quitting", [](const Entry& entry) { entry.logger->OnQuit(); });
    loggers_.clear();
}

}  // namespace grindle
