#include "foundation/text/time_text.h"

#include <algorithm>

namespace grindle {
namespace {

struct Form {
    std::string_view id;
    std::string_view text;
};

Form ChooseForm(int64_t days, int64_t hours, int64_t minutes, bool cutoffSeconds) {
    if (days >= 1 && hours >= 1) return {"day-hour", "[day]d [hour]h"};
    if (days >= 1) return {"day", "[day]d"};
    if (hours >= 1 && minutes >= 1) return {"hour-minute", "[hour]h [minute]m"};
    if (hours >= 1) return {"hour", "[hour]h"};
    if (cutoffSeconds) return {"minute", "[minute]m"};
    if (minutes >= 1) return {"minute-second", "[minute]m [second]s"};
    return {"second", "[second]s"};
}

}  // namespace

CharArray& WriteLoc(CharArray& target, std::chrono::milliseconds time, Fallback fallback,
                    bool cutoffSeconds) {
    if (fallback && time.count() < 0) return target.Write(*fallback);
    const int64_t seconds = time / std::chrono::seconds(1);
    const int64_t days = seconds / 86400;
    const int64_t hours = seconds / 3600 % 24;
    const int64_t minutes = seconds / 60 % 60;
    // A replacer of its own: the caller may be filling the shared one with this very text.
    static thread_local CharReplacer units;
    units.Clear();
    units.Bind("day", days).Bind("hour", hours).Bind("minute", minutes);
    units.Bind("second", std::max<int64_t>(seconds % 60, 0));
    const Form form = ChooseForm(days, hours, minutes, cutoffSeconds);
    return WriteLoc(target, form.id, units, form.text);
}

std::string CreateFriendlyTimeSpanString(std::chrono::milliseconds time, Fallback fallback,
                                         bool cutoffSeconds) {
    CharArray text;
    return WriteLoc(text, time, fallback, cutoffSeconds).ToString();
}

}  // namespace grindle
