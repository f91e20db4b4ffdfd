#include "analytics/analytics.h"

#include <cmath>

#include "analytics/analytic_text.h"
#include "analytics/analytics_store.h"
#include "analytics/game_application_analytics.h"
#include "analytics/loggers/analytics_logger_manager.h"
#include "app/language/locale_key_map.h"
#include "engine/container/container.h"
#include "engine/services/device_facts.h"
#include "foundation/core/enum_names.h"
#include "foundation/logging/logger.h"
#include "foundation/random/guid.h"

namespace grindle {
namespace {

constexpr const char* kChannel = "Analytics";
constexpr int kErrorCode = 30;
constexpr const char* kNumber = "NUM_ANALYTICS_SENT";
constexpr const char* kInstallation = "InstallationId";
// A time in the year 9999. Who sends the event puts the real one in its place.
constexpr int64_t kNotSentYet = 253'402'300'800'000;

std::string DeviceFact(const std::string& text) {
    return text.empty() ? "unknown" : text;
}

}  // namespace

void Analytics::Inject(Container& app) {
    app.Get(loggers_, store_);
    application_ = &app.Get<GameApplicationAnalytics>();
    SessionId = NewGuid();
}

void Analytics::TrackEvent(AnalyticEvent& event, bool firstTimeOnly) {
    AddRoot(event);
    AddDevice(event);
    AddSession(event);
    const bool isOpen = CheckSession(event.EventName);
    if (event.EventName.empty()) {
        Logger::Warn("Trying to track an event with no names, ignoring");
        return;
    }
    if (!isOpen) return;
    const std::string toldKey = "LoggedAnalyticEvent" + event.EventName;
    if (!firstTimeOnly || store_->GetInt(toldKey) == 0) {
        LogQueueing(event);
        loggers_->LogEvent(event);
    }
    store_->SetInt(toldKey, 1);
}

void Analytics::LogQueueing(const AnalyticEvent& event) const {
    constexpr const char* kText = "Adding Message to Queue:";
    if (Logging_LogEventsAsJson) {
        Logger::DebugCh(kChannel, kText, event.EventName, ToJson(event.Params));
    } else if (Logging_LogEvents) {
        Logger::DebugCh(kChannel, kText, event.EventName);
    }
}

void Analytics::AddRoot(AnalyticEvent& event) {
    const int32_t number = store_->GetInt(kNumber);
    store_->SetInt(kNumber, number + 1);
    event.AddParam("root:event_type", event.EventName)
        .AddParam("root:event_time", DateTimeToUnixMs(Now()))
        .AddParam("root:event_id", NewGuid())
        .AddParam("root:event_sequence", number)
        .AddParam("root:event_version", "1.0")
        .AddParam("root:event_dispatch_time", kNotSentYet);
}

void Analytics::AddDevice(AnalyticEvent& event) const {
    const DeviceFacts& device = application_->Device();
    event.AddParam("device:app_store", "Unknown")
        .AddParam("device:os", DeviceFact(device.platform))
        .AddParam("device:os_version", DeviceFact(device.operatingSystem))
        .AddParam("device:model", DeviceFact(device.model))
        .AddParam("device:locale", application_->GetLanguageID())
        .AddParam("device:country", application_->GetRegion())
        .AddParam("device:language", GetSystemLanguage(device))
        .AddParam("device:width", application_->GetScreenWidth())
        .AddParam("device:height", application_->GetScreenHeight())
        .AddParam("device:dpi", static_cast<int32_t>(std::nearbyint(application_->GetScreenDpi())))
        .AddParam("device:timezone", device.timeZoneName);
}

void Analytics::AddSession(AnalyticEvent& event) {
    if (!sessionStart_) sessionStart_ = Now();
    event.AddParam("session:session_id", SessionId)
        .AddParam("session:start_time", DateTimeToUnixMs(*sessionStart_));
}

bool Analytics::CheckSession(const std::string& name) const {
    if (state_ == AnalyticsSessionState::Unstarted) {
        Logger::ErrorCh(kChannel, kErrorCode,
                        "Attempting to send analytic event " + name +
                            " before analytics session has been started.");
    } else if (state_ == AnalyticsSessionState::Ended) {
        Logger::WarnCh(kChannel, "Attempting to send analytic event " + name +
                                     " after analytics session has been flushed or ended.");
    }
    return state_ == AnalyticsSessionState::Started;
}

std::string Analytics::InstallationId() const {
    if (!store_->HasKey(kInstallation)) store_->SetString(kInstallation, NewGuid());
    return store_->GetString(kInstallation);
}

void Analytics::StartSession() {
    if (state_ == AnalyticsSessionState::Started) {
        Logger::WarnCh(kChannel, "Starting session from unexpected state 'Started'.");
    }
    state_ = AnalyticsSessionState::Started;
    loggers_->StartSession(InstallationId());
}

void Analytics::EndSession() {
    if (state_ != AnalyticsSessionState::Started) {
        Logger::WarnCh(kChannel, "Ending session from unexpected state '" +
                                     std::string(NameOf(state_)) + "'.");
    }
    state_ = AnalyticsSessionState::Ended;
    loggers_->EndSession();
}

}  // namespace grindle
