#pragma once

#include <algorithm>

#include "foundation/logging/collector/logstash_settings.h"

namespace grindle {

// The pauses between connections, each longer than the one before, so that a collector in trouble
// is left alone.
class ReconnectDelay {
  public:
    explicit ReconnectDelay(const LogstashLoggerSettings& settings)
        : next_(settings.InitialReconnectDelay),
          longest_(settings.MaximumReconnectDelay),
          increase_(settings.ReconnectDelayIncrease) {}

    Ticks Next() {
        const Ticks now = next_;
        const float longer = static_cast<float>(now.count()) * increase_;
        next_ = std::min(Ticks(static_cast<int64_t>(longer)), longest_);
        return now;
    }

  private:
    Ticks next_;
    Ticks longest_;
    float increase_;
};

}  // namespace grindle
