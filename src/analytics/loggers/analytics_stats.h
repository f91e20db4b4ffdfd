#pragma once

#include <cstdint>
#include <string>

namespace grindle {

// What a logger has done so far.
struct AnalyticsStats {
    int32_t Events = 0;
    int64_t BytesQueued = 0;
    int64_t BytesSent = 0;  // with every attempt
    int32_t SendFailures = 0;
    int32_t SendSuccesses = 0;

    void Reset() { *this = {}; }
    // For example "Events: 3, Queued: 5Kb, Sent: 12Kb, Success: 2, Failures: 0"
    std::string ToString() const;
};

}  // namespace grindle
