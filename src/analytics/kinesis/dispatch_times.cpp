#include "analytics/kinesis/dispatch_times.h"

#include <algorithm>
#include <charconv>

#include "foundation/logging/logger.h"
#include "foundation/time/date_time.h"

namespace grindle {
namespace {

bool IsInteger(std::string_view text) {
    constexpr std::string_view kBlanks = " \t\r\n";
    text.remove_prefix(std::min(text.find_first_not_of(kBlanks), text.size()));
    text = text.substr(0, text.find_last_not_of(kBlanks) + 1);
    if (text.starts_with('+')) text.remove_prefix(1);
    int64_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size();
}

}  // namespace

// After the first value that is no time, the rest of the text stays as it is.
std::string DispatchTimes::SetAllDispatchTimes(std::string_view events,
                                               const std::string& dispatchTime) {
    constexpr std::string_view kKey = "\"event_dispatch_time\":";
    std::string result;
    while (true) {
        const size_t key = events.find(kKey);
        const size_t value = key == events.npos ? events.npos : key + kKey.size();
        const size_t end = value == events.npos ? events.npos : events.find_first_of(",}", value);
        if (end == events.npos) break;
        const std::string_view old = events.substr(value, end - value);
        if (!IsInteger(old)) {
            Logger::ErrorCh("Analytics/Dispatch", 30,
                            "original event dispatch time payload didn't parse as a long. please "
                            "report this to a developer.",
                            old);
            break;
        }
        result.append(events.substr(0, value)).append(dispatchTime);
        events.remove_prefix(end);
    }
    return result.append(events);
}

std::string DispatchTimes::SetAllDispatchTimes(std::string_view events, const Clock& clock) {
    const auto now = std::chrono::floor<DateTime::duration>(clock.UtcNow());
    return SetAllDispatchTimes(events, std::to_string(DateTimeToUnixMs(now)));
}

}  // namespace grindle
