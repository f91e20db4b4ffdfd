/*
 * Converts between milliseconds since the start of 1970 in UTC and texts such as
 * "2017-05-01T12:00:00", which carry whole seconds and no fraction.
 */
#include "protostore/json/json_time.h"

#include <chrono>
#include <cstdio>

namespace grindle {

namespace {
using std::chrono::milliseconds;
using std::chrono::seconds;
}  // namespace

std::string FormatJsonTime(int64_t value) {
    const auto time = std::chrono::sys_time<milliseconds>(milliseconds(value));
    // Rounds down rather than towards zero, which matters before 1970: -1 becomes
    // 1969-12-31T23:59:59.
    const auto day = std::chrono::floor<std::chrono::days>(time);
    const std::chrono::year_month_day date(day);
    const std::chrono::hh_mm_ss clock(std::chrono::floor<seconds>(time - day));
    char text[48];
    std::snprintf(text, sizeof text, "%04d-%02u-%02uT%02d:%02d:%02d", static_cast<int>(date.year()),
                  static_cast<unsigned>(date.month()), static_cast<unsigned>(date.day()),
                  static_cast<int>(clock.hours().count()),
                  static_cast<int>(clock.minutes().count()),
                  static_cast<int>(clock.seconds().count()));
    return text;
}

std::optional<int64_t> ParseJsonTime(std::string_view text) {
    if (text.ends_with('Z')) text.remove_suffix(1);
    int year, hour, minute, second, length = 0;
    unsigned month, day;
    // The %n does not count as a field, hence 6. It stores how much was read, so that trailing
    // text such as ".5" or "+02:00" is refused.
    if (std::sscanf(std::string(text).c_str(), "%4d-%2u-%2uT%2d:%2d:%2d%n", &year, &month, &day,
                    &hour, &minute, &second, &length) != 6 ||
        static_cast<size_t>(length) != text.size()) {
        return {};
    }
    const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(month),
                                           std::chrono::day(day)};
    // Refuses days that the calendar lacks, such as 30 February, and also a leap second written as
    // 60.
    if (!date.ok() || hour > 23 || minute > 59 || second > 59) return {};
    const auto time = std::chrono::sys_days(date) + std::chrono::hours(hour) +
                      std::chrono::minutes(minute) + seconds(second);
    // "2017-05-01T12:00:00" is 17287 days and 12 hours, which gives 1493640000000.
    return std::chrono::duration_cast<milliseconds>(time.time_since_epoch()).count();
}

}  // namespace grindle
