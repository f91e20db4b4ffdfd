#pragma once

#include <memory>

#include "analytics/loggers/analytics_logger.h"
#include "foundation/core/errors.h"

namespace grindle {

// Analytics as the engine may offer them on a device.
class ScenoAnalyticsSdk {
  public:
    virtual ~ScenoAnalyticsSdk() = default;
    virtual void CustomEvent(const std::string& name, const AnalyticParams& values) = 0;
};

class ScenoAnalyticsLogger : public AnalyticsLogger {
  public:
    explicit ScenoAnalyticsLogger(std::unique_ptr<ScenoAnalyticsSdk> sdk) : sdk_(std::move(sdk)) {}

    void LogEvent(const AnalyticEvent& event) override {
        if (Enabled()) sdk_->CustomEvent(event.EventName, event.Params);
    }
    const char* LogChannel() const override { return "Analytics/Sceno"; }
    void Purge() override { throw NotImplementedError("cant purge"); }

  private:
    const std::unique_ptr<ScenoAnalyticsSdk> sdk_;
};

}  // namespace grindle
