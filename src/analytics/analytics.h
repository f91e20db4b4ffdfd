#pragma once

#include <optional>
#include <string>

#include "analytics/analytic_event.h"
#include "foundation/core/live.h"
#include "foundation/platform/clock.h"
#include "foundation/time/date_time.h"

namespace grindle {

class AnalyticsLoggerManager;
class AnalyticsStore;
class Container;
class GameApplicationAnalytics;

enum class AnalyticsSessionState { Unstarted, Started, Ended };

// The one way of all events. Each gets what every event tells (what it is, its number, the device
// and the session) and goes to the loggers, but only while a session is open.
class Analytics : public Live {
  public:
    void Inject(Container& app);

    // Completes the event in any case; what it had under those names is replaced. One that is to be
    // told for the first time only is told once on this device.
    void TrackEvent(AnalyticEvent& event, bool firstTimeOnly = false);
    void StartSession();
    void EndSession();

    AnalyticsSessionState SessionState() const { return state_; }
    // The id of this run of the program, however often a session is opened in it.
    std::string SessionId;

    // For developers: a line in the log for each event, with all that it tells.
    bool Logging_LogEvents = true;
    bool Logging_LogEventsAsJson = false;

    const Clock* clock = &SystemClock();

  private:
    void AddRoot(AnalyticEvent& event);
    void AddDevice(AnalyticEvent& event) const;
    void AddSession(AnalyticEvent& event);
    void LogQueueing(const AnalyticEvent& event) const;
    bool CheckSession(const std::string& name) const;
    // The id of this installation. It is random and remembered, and says nothing about the device.
    std::string InstallationId() const;
    DateTime Now() const { return std::chrono::floor<DateTime::duration>(clock->UtcNow()); }

    AnalyticsLoggerManager* loggers_ = nullptr;
    AnalyticsStore* store_ = nullptr;
    const GameApplicationAnalytics* application_ = nullptr;
    AnalyticsSessionState state_ = AnalyticsSessionState::Unstarted;
    std::optional<DateTime> sessionStart_;
};

}  // namespace grindle
