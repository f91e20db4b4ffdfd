#pragma once

#include "analytics/analytic_event_signal.h"
#include "app/signals/pause_resume_or_restart_signal.h"
#include "app/signals/screen_changed_signal.h"
#include "engine/objects/component.h"
#include "foundation/signals/connection.h"

namespace grindle {

class Analytics;
class AnalyticsLoggerManager;
class AnalyticPlayer;
class AppCrashDetection;
class DeviceSettings;
class ErrorHandling;
class GameAnalytics;
class GameConfigHandle;
struct ErrorIncident;

// Stands between the events of the game and their delivery. Opens a session when the player is
// logged in and when he comes back, and closes it when he goes. What happens outside of one is not
// reported, but for a crash of the last run: that waits for the first one.
class SessionAnalytics : public Component {
  public:
    void Inject(Container& session) override;
    void OnDestroy() override;

    // Starts the first session once the profile is loaded; until then, and later, it does nothing.
    void TryStartSession();
    // Completes an event with the program and the player that it is about.
    void TrackEvent(AnalyticEvent& event);

  private:
    void EndSession();
    AnalyticEvent MakeSessionStart() const;
    void AddAttributionParameters(AnalyticEvent& event) const;
    void PopulateStandardAttributes(AnalyticEvent& event) const;
    void ReportCrash();
    void OnAnalyticSignal(const AnalyticEvent& event);
    void OnScreenChanged(const ScreenInfo& screen);
    void OnAppPauseOrResume(PauseResumeOrRestart state);
    void OnPreErrorIncident(const ErrorIncident& incident);

    Analytics* analytics_ = nullptr;
    AnalyticsLoggerManager* loggers_ = nullptr;
    const GameAnalytics* gameAnalytics_ = nullptr;
    AnalyticPlayer* player_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    DeviceSettings* device_ = nullptr;
    ErrorHandling* errors_ = nullptr;
    AppCrashDetection* crashes_ = nullptr;
    class AttributionService* attribution_ = nullptr;
    Connection events_;
    Connection screens_;
    Connection pauses_;
    bool startedSession_ = false;
};

}  // namespace grindle
