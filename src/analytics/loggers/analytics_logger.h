#pragma once

#include <optional>
#include <string>

#include "analytics/analytic_event.h"
#include "analytics/loggers/analytics_stats.h"

namespace grindle {

// Takes the events to one service. The manager of all loggers calls it, in the main thread; what it
// throws is logged, and the event is lost for this service only.
class AnalyticsLogger {
  public:
    virtual ~AnalyticsLogger() = default;

    virtual void LogEvent(const AnalyticEvent& event) = 0;
    // Every ten seconds and when a session ends, as long as it is enabled.
    virtual void SendEvents() {}
    // Whatever waits shall go now; also when it is not enabled.
    virtual void Flush() {}
    virtual void StartSession() {}
    virtual void EndSession() {}
    virtual void OnLoggedIn(const std::string& /*varnel*/, const std::string& /*appVersion*/) {}

    virtual void OnFrame() {}
    virtual void OnPaused(bool /*paused*/) {}
    // The program ends.
    virtual void OnQuit() {}

    virtual const char* LogChannel() const = 0;
    // One that is not takes no events.
    bool Enabled() const { return enabled_; }
    virtual void SetEnabled(bool enabled) { enabled_ = enabled; }

    // None where the service does not tell.
    virtual std::optional<AnalyticsStats> Stats() const { return {}; }
    // Forgets what has not been sent. Throws where a service cannot do that.
    virtual void Purge() = 0;

  private:
    bool enabled_ = true;
};

// Gives events the form that a logger wants.
class AnalyticsMapper {
  public:
    virtual ~AnalyticsMapper() = default;
    // In place, so that the next logger sees them like this, too.
    virtual void MapEvents(AnalyticEvent& event) const = 0;
};

}  // namespace grindle
