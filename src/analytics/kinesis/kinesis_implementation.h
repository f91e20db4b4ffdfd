#pragma once

#include <string>

#include "analytics/loggers/analytics_stats.h"

namespace grindle {

// A way to keep events until a stream has taken them. Events are lines of JSON.
class IKinesisImplementation {
  public:
    virtual ~IKinesisImplementation() = default;

    virtual void LogEvent(const std::string& json) = 0;
    // Sends events if it is time. One delivery at once; the next follows when that has succeeded.
    virtual void SendEvents() = 0;
    virtual void Flush() = 0;
    virtual bool IsSending() const = 0;
    // The player goes away, and perhaps never comes back; or he is back.
    virtual void Pause(bool paused) = 0;
    // The program ends. What has not arrived is for the next run.
    virtual void Quit() = 0;
    virtual void Purge() = 0;
    virtual AnalyticsStats Stats() const = 0;
};

}  // namespace grindle
