/*
 * Listens to three signals of the session and forwards what they bring to the analytics while a
 * session is open. Events of the game, screens, crashes and errors meet in TrackEvent, which drops
 * them when no session runs and otherwise adds the standard attributes. Resuming the app opens a
 * session and pausing it closes it, and startedSession_ keeps either step from happening twice in
 * a row.
 */
#include "analytics/session/session_analytics.h"

#include "analytics/analytics.h"
#include "analytics/loggers/analytics_logger_manager.h"
#include "analytics/session/analytic_player.h"
#include "analytics/session/game_analytics.h"
#include "app/attribution/apps_flyer_utils.h"
#include "app/config/game_config_handle.h"
#include "app/constants/app_config.h"
#include "app/errors/error_handling.h"
#include "app/settings/device_settings.h"
#include "app/watchers/app_crash_detection.h"
#include "engine/container/container.h"
#include "foundation/logging/logger.h"
#include "foundation/platform/app_version.h"

namespace grindle {

void SessionAnalytics::Inject(Container& session) {
    session.Get(analytics_, loggers_, player_, gameConfig_, device_, errors_);
    gameAnalytics_ = &session.Get<GameAnalytics>();
    // These two may stay null, so the methods that use them test for it.
    session.Find(crashes_, attribution_);
    events_ = Connection(session.Get<AnalyticEventSignal>(),
                         Bind<&SessionAnalytics::OnAnalyticSignal>(this));
    screens_ = Connection(session.Get<ScreenChangedSignal>(),
                          Bind<&SessionAnalytics::OnScreenChanged>(this));
    pauses_ = Connection(session.Get<PauseResumeOrRestartSignal>(),
                         Bind<&SessionAnalytics::OnAppPauseOrResume>(this));
}

void SessionAnalytics::OnDestroy() {
    // Without a call of Inject there are no services yet that EndSession could use.
    if (analytics_) EndSession();
}

void SessionAnalytics::TryStartSession() {
    // Every resume comes here as well, so a session that is already open must be left alone.
    if (startedSession_ || !player_->IsLoaded()) return;
    // The hook holds a pointer to this object, which is why EndSession has to take it away again.
    errors_->PreIncidentHandling = [this](const ErrorIncident& incident) {
        OnPreErrorIncident(incident);
    };
    // Must be set before the events below, since TrackEvent drops whatever comes while it is
    // false.
    startedSession_ = true;
    analytics_->StartSession();
    loggers_->OnLoggedIn(player_->Varnel(), kAppVersion);
    AnalyticEvent start = MakeSessionStart();
    TrackEvent(start);
    // Comes after "session.start", so that the crash is reported inside a session that has been
    // announced.
    ReportCrash();
}

AnalyticEvent SessionAnalytics::MakeSessionStart() const {
    AnalyticEvent event("session.start");
    // A list with a single entry, whose variant is the player's multiplayer mode as text.
    const std::vector<AnalyticParams> tests{
        {{"name", "multiplayer"}, {"variant", LogValue(player_->MultiplayerMode()).ToString()}}};
    // GameAnalyticsMapper makes the part before the colon a group: "application:title" becomes
    // "title" in "application", and "root:testing" becomes "testing" at the top.
    event.AddParam("application:package_name", AppConfig::APP_BUNDLE_ID)
        .AddParam("application:title", AppConfig::APP_NAME)
        .AddParam("application:sceno_version", kAppVersion)  // the engine is a part of the program
        .AddParam("root:testing", tests);
    AddAttributionParameters(event);
    return event;
}

void SessionAnalytics::AddAttributionParameters(AnalyticEvent& event) const {
    // The id counts only when there is a service and the device allows it; otherwise the event
    // goes out without any attribution.
    const std::string id =
        attribution_ && device_->AppsFlyerEnabled.Get() ? attribution_->Id() : "";
    if (id.empty()) return;
    event.AddParam("attribution:id", id).AddParam("attribution:provider", "AppsFlyer");
}

void SessionAnalytics::ReportCrash() {
    const auto crash = crashes_ ? crashes_->PopQueuedCrash() : std::nullopt;
    if (!crash) return;
    AnalyticEvent event("app.crash");
    event.AddToAttribute("app_funnel_page", crash->screens)
        .AddToAttribute("error_code", ErrorCodes::HardCrash);
    TrackEvent(event);
}

void SessionAnalytics::PopulateStandardAttributes(AnalyticEvent& event) const {
    event.AddParam("application:app_id", GameAnalytics::AppId)
        .AddParam("application:app_version", kAppVersion)
        .AddParam("application:config_version", gameConfig_->Version())
        .AddParam("client:player_id", player_->Varnel());
}

void SessionAnalytics::TrackEvent(AnalyticEvent& event) {
    // A disabled GameAnalytics stops only the events: StartSession and EndSession are still called
    // on analytics_.
    if (!startedSession_ || !gameAnalytics_->Enabled()) return;
    PopulateStandardAttributes(event);
    analytics_->TrackEvent(event);
}

void SessionAnalytics::EndSession() {
    if (!startedSession_) return;
    // The last event has to be tracked before startedSession_ is cleared, or TrackEvent would drop
    // it.
    AnalyticEvent end("session.end");
    AddAttributionParameters(end);
    TrackEvent(end);
    startedSession_ = false;
    analytics_->EndSession();
    errors_->PreIncidentHandling = nullptr;
}

void SessionAnalytics::OnAnalyticSignal(const AnalyticEvent& event) {
    // The signal's event is const and TrackEvent adds attributes to what it is given, so it works
    // on a copy.
    AnalyticEvent completed = event;
    TrackEvent(completed);
}

void SessionAnalytics::OnScreenChanged(const ScreenInfo& screen) {
    if (screen.ScreenName.empty()) return;
    AnalyticEvent event = AnalyticEvent::CreateScreen(screen.ScreenName);
    TrackEvent(event);
}

void SessionAnalytics::OnAppPauseOrResume(PauseResumeOrRestart state) {
    // Other states than these two neither open nor close a session.
    if (state == PauseResumeOrRestart::Resumed) TryStartSession();
    if (state == PauseResumeOrRestart::Paused) EndSession();
}

// An incident is handled whatever becomes of its report.
void SessionAnalytics::OnPreErrorIncident(const ErrorIncident& incident) {
    try {
        AnalyticEvent event("app.error");
        event.AddToAttribute("app_funnel_page", device_->SessionScreens.Get())
            .AddToAttribute("error_code", incident.ErrorCode);
        TrackEvent(event);
    } catch (const std::exception& error) {
        Logger::Warn("Failed to generate error analytic report, just ignoring.", error);
    }
}

}  // namespace grindle
