#include "analytics/loggers/analytics_stats.h"

#include <cmath>

namespace grindle {
namespace {

std::string ToKB(int64_t bytes) {
    return std::to_string(std::lround(static_cast<float>(bytes) / 1024)) + "Kb";
}

}  // namespace

std::string AnalyticsStats::ToString() const {
    return "Events: " + std::to_string(Events) + ", Queued: " + ToKB(BytesQueued) +
           ", Sent: " + ToKB(BytesSent) + ", Success: " + std::to_string(SendSuccesses) +
           ", Failures: " + std::to_string(SendFailures);
}

}  // namespace grindle
