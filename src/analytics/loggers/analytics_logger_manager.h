#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <typeinfo>
#include <vector>

#include "analytics/loggers/analytics_logger.h"
#include "engine/objects/component.h"
#include "foundation/core/function_name.h"
#include "foundation/signals/connection.h"

namespace grindle {

class GameApplicationAnalytics;

// Owns all loggers and hands them the events: one in a frame, so that a burst of them costs no
// frame.
class AnalyticsLoggerManager : public Component {
  public:
    static constexpr float POSTING_INTERVAL_SECS = 10;

    void Inject(Container& app) override;
    void OnUpdate() override;
    void OnDestroy() override;

    // Adds a logger. There is one of each kind: one that is there already is left alone.
    template <class Logger>
    Logger& AddLogger(std::unique_ptr<Logger> logger,
                      std::unique_ptr<AnalyticsMapper> mapper = nullptr) {
        if (Logger* known = FindLogger<Logger>()) {
            WarnOfSecond(TypeName<Logger>());
            return *known;
        }
        Logger& added = *logger;
        Add(TypeName<Logger>(), std::move(logger), std::move(mapper));
        return added;
    }
    template <class Logger>
    Logger* FindLogger() const {
        for (const Entry& entry : loggers_) {
            AnalyticsLogger& logger = *entry.logger;
            if (typeid(logger) == typeid(Logger)) return static_cast<Logger*>(&logger);
        }
        return nullptr;
    }

    // Queues an event; without a session it is dropped.
    void LogEvent(const AnalyticEvent& event);
    void StartSession(const std::string& uniqueDeviceId);
    // Queued events go to the loggers, and from there to the services; but nothing while analytics
    // are switched off.
    void EndSession();
    void OnLoggedIn(const std::string& varnel, const std::string& appVersion);
    void Flush() { SendEvents(true); }

  private:
    struct Entry {
        std::unique_ptr<AnalyticsLogger> logger;
        std::unique_ptr<AnalyticsMapper> mapper;  // may be null
    };
    void Add(std::string_view name, std::unique_ptr<AnalyticsLogger> logger,
             std::unique_ptr<AnalyticsMapper> mapper);
    static void WarnOfSecond(std::string_view name);
    // Calls each logger, whatever the one before it throws.
    void ForEach(const char* where, const std::function<void(const Entry& entry)>& call) const;
    void DeliverOldest();
    void SendEvents(bool flush) const;
    void OnPaused(bool paused);

    const GameApplicationAnalytics* application_ = nullptr;
    Connection paused_;
    std::vector<Entry> loggers_;
    std::deque<AnalyticEvent> queue_;
    bool isRunning_ = false;
    float sincePosting_ = 0;
};

}  // namespace grindle
