#pragma once

#include <memory>

#include "analytics/loggers/analytics_logger.h"
#include "analytics/loggers/swrve_logger.h"
#include "foundation/core/errors.h"

namespace grindle {

// What the cloud offers for apps on phones: sessions, and events with a few attributes.
class MobileAnalyticsSdk {
  public:
    virtual ~MobileAnalyticsSdk() = default;
    virtual void ResumeSession() = 0;
    virtual void PauseSession() = 0;
    virtual void RecordEvent(const std::string& name, const AnalyticPayload& attributes) = 0;
};

// Logs to this service where the deployment has it. The kit sends by itself.
class AWSMobileAnalyticsLogger : public AnalyticsLogger {
  public:
    explicit AWSMobileAnalyticsLogger(std::unique_ptr<MobileAnalyticsSdk> sdk)
        : sdk_(std::move(sdk)) {}

    void LogEvent(const AnalyticEvent& event) override {
        if (Enabled()) sdk_->RecordEvent(event.EventName, ToPayload(event.Params));
    }
    void StartSession() override { sdk_->ResumeSession(); }
    void EndSession() override { sdk_->PauseSession(); }
    const char* LogChannel() const override { return "Analytics/AWSMobile"; }
    void Purge() override { throw NotImplementedError("cant purge"); }

  private:
    const std::unique_ptr<MobileAnalyticsSdk> sdk_;
};

}  // namespace grindle
