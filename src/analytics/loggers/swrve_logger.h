#pragma once

#include <map>
#include <memory>
#include <string>

#include "analytics/loggers/analytics_logger.h"

namespace grindle {

using AnalyticPayload = std::map<std::string, std::string>;

// All values that an event has, as texts.
AnalyticPayload ToPayload(const AnalyticParams& parameters);

// The kit of a service that tells players apart and writes to them.
class SwrveSdk {
  public:
    struct User {
        std::string appVersion;
        std::string store;
        std::string userId;
    };
    virtual ~SwrveSdk() = default;
    virtual void Init(int appId, const std::string& apiKey, const User& user) = 0;
    virtual void SetUserId(const std::string& userId, const std::string& escapedUserId) = 0;
    virtual void UserUpdate(const AnalyticPayload& payload) = 0;
    virtual void NamedEvent(const std::string& name, const AnalyticPayload& payload) = 0;
    virtual void SessionStart() = 0;
    virtual void SessionEnd() = 0;
    virtual void SendQueuedEvents() = 0;
    virtual void FlushToDisk() = 0;
    virtual void SetAutomaticSending(bool on) = 0;
};

// Logs to this service where the deployment has it. It hears nothing before somebody has logged in.
class SwrveLogger : public AnalyticsLogger {
  public:
    struct Settings {
        int AppId = 0;
        std::string ApiKey;
    };
    SwrveLogger(const Settings& settings, std::unique_ptr<SwrveSdk> sdk);

    void LogEvent(const AnalyticEvent& event) override;
    void SendEvents() override;
    void Flush() override { SendEvents(); }
    void StartSession() override;
    void EndSession() override;
    void OnLoggedIn(const std::string& varnel, const std::string& appVersion) override;
    const char* LogChannel() const override { return "Analytics/Swrve"; }
    void SetEnabled(bool enabled) override;
    void Purge() override;

  private:
    const Settings settings_;
    const std::unique_ptr<SwrveSdk> sdk_;
    std::string initializedVarnel_;
};

}  // namespace grindle
