#include "foundation/logging/console_logger.h"

#include <cstdio>

#include "foundation/platform/stack_trace.h"
#include "foundation/time/time_form.h"

namespace grindle {
namespace {

std::string ToUpper(std::string_view text) {
    std::string upper(text);
    for (char& c : upper) {
        if (c >= 'a' && c <= 'z') c = static_cast<char>(c - 'a' + 'A');
    }
    return upper;
}

}  // namespace

void ConsoleLogger::Log(const LogMessage& message) {
    const char marker = "DILWE"[static_cast<int>(message.level)];
    std::string text = LocalText("%H:%M:%S.%L ", SystemClock().UtcNow()) + marker + "\t" +
                       ToUpper(message.channel.value_or("")) + "\t" +
                       Logger::GetStringOf(message.values) + "\n";
    if (message.level == LogLevel::Error) text += StackTrace();
    // A message is written in one go, so that the lines of two threads do not mix.
    std::fputs(text.c_str(), message.level >= LogLevel::Warn ? stderr : stdout);
}

}  // namespace grindle
