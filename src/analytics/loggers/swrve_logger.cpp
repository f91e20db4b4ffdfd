#include "analytics/loggers/swrve_logger.h"

#include "analytics/analytic_text.h"
#include "foundation/core/errors.h"
#include "foundation/logging/logger.h"
#include "foundation/text/percent_encoding.h"

namespace grindle {
namespace {
constexpr const char* kSwrveLog = "Analytics";
}

AnalyticPayload ToPayload(const AnalyticParams& parameters) {
    AnalyticPayload payload;
    for (const auto& [name, value] : parameters) {
        if (!value.IsNull()) payload[name] = ToText(value);
    }
    return payload;
}

SwrveLogger::SwrveLogger(const Settings& settings, std::unique_ptr<SwrveSdk> sdk)
    : settings_(settings), sdk_(std::move(sdk)) {
    Logger::LogCh(kSwrveLog, "Swrve waits for the login");
}

void SwrveLogger::LogEvent(const AnalyticEvent& event) {
    if (!Enabled()) return;
    const AnalyticPayload payload = ToPayload(event.Params);
    if (event.EventName.starts_with("UserPropChange")) sdk_->UserUpdate(payload);
    sdk_->NamedEvent(event.EventName, payload);
}

void SwrveLogger::SendEvents() {
    if (initializedVarnel_.empty()) return;
    Logger::DebugCh(kSwrveLog, "Sending Swrve Events");
    sdk_->SendQueuedEvents();
    sdk_->FlushToDisk();
}

void SwrveLogger::StartSession() {
    Logger::DebugCh(kSwrveLog, "Swrve Starting Session");
    sdk_->SessionStart();
}

void SwrveLogger::EndSession() {
    Logger::DebugCh(kSwrveLog, "Swrve Ending Session");
    sdk_->SessionEnd();
    SendEvents();
}

void SwrveLogger::OnLoggedIn(const std::string& varnel, const std::string& appVersion) {
    if (varnel.empty() || varnel == initializedVarnel_) return;
    const bool isFirst = std::exchange(initializedVarnel_, varnel).empty();
    if (!isFirst) return sdk_->SetUserId(varnel, PercentEncode(varnel));
    sdk_->Init(settings_.AppId, settings_.ApiKey,
               {.appVersion = appVersion, .store = "Apple", .userId = varnel});
    Logger::LogCh(kSwrveLog, "Init Swrve; GameID:", settings_.AppId, varnel);
}

void SwrveLogger::SetEnabled(bool enabled) {
    if (enabled == Enabled()) return;
    AnalyticsLogger::SetEnabled(enabled);
    sdk_->SetAutomaticSending(enabled);
}

void SwrveLogger::Purge() {
    throw NotImplementedError("Swrve cant purge");
}

}  // namespace grindle
