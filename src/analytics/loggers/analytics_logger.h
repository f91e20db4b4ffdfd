#pragma once

#include <optional>
#include <string>

#include "analytics/analytic_event.h"
#include "analytics/loggers/analytics_stats.h"

namespace grindle {

// A logger takes the events to one service. The manager of all loggers calls it, in the main
// thread; what it throws is logged, and the event is lost for this service only.
class AnalyticsLogger {
  public:
    virtual ~AnalyticsLogger() = default;

    virtual void LogEvent(const AnalyticEvent& event) = 0;
    // Called every ten seconds and when a session ends, as long as the logger is enabled.
    virtual void SendEvents() {}
    // Sends whatever waits now; also when the logger is not enabled.
    virtual void Flush() {}
    virtual void StartSession() {}
    virtual void EndSession() {}
    virtual void OnLoggedIn(const std::string& /*varnel*/, const std::string& /*appVersion*/) {}

    virtual void OnFrame() {}
    virtual void OnPaused(bool /*paused*/) {}
    // The program ends.
    virtual void OnQuit() {}

    virtual const char* LogChannel() const = 0;
    // A logger that is not enabled takes no events.
    bool Enabled() const { return enabled_; }
    virtual void SetEnabled(bool enabled) { enabled_ = enabled; }

    // What it has done so far; none where the service does not tell.
    virtual std::optional<AnalyticsStats> Stats() const { return {}; }
    // Forgets events that were not sent. Throws where a service cannot do that.
    virtual void Purge() = 0;

  private:
    bool enabled_ = true;
};

// Gives events the form that a logger wants.
class AnalyticsMapper {
  public:
    virtual ~AnalyticsMapper() = default;
    // Changes the event itself, so that the next logger sees it like this, too.
    virtual void MapEvents(AnalyticEvent& event) const = 0;
};

}  // namespace grindle
