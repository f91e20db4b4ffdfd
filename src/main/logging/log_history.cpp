#include "main/logging/log_history.h"

#include "foundation/platform/clock.h"
#include "foundation/time/time_form.h"

namespace grindle {

void LogHistory::Log(const LogMessage& message) {
    std::string line =
        LocalText("%H:%M:%S", SystemClock().UtcNow()) + " " + Logger::GetStringOf(message.values);
    const std::lock_guard lock(mutex_);
    lines_.push_front(std::move(line));
    if (lines_.size() > kMost) lines_.pop_back();
}

std::string LogHistory::Text() const {
    const std::lock_guard lock(mutex_);
    std::string text;
    for (const std::string& line : lines_) text += line + "\n";
    return text;
}

}  // namespace grindle
