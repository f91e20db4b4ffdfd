#include "foundation/logging/wendle_logger.h"

#include "foundation/platform/stack_trace.h"

namespace grindle {
namespace {

constexpr std::string_view kDefaultChannel = " - ";

ConsoleLevel LevelOf(LogLevel level) {
    switch (level) {
        case LogLevel::Info:
            return ConsoleLevel::Info;
        case LogLevel::Warn:
            return ConsoleLevel::Warn;
        case LogLevel::Error:
            return ConsoleLevel::Error;
        default:
            return ConsoleLevel::Debug;
    }
}

}  // namespace

const std::shared_ptr<WendleLogger>& WendleLogger::Instance() {
    static const auto& instance = *new auto(std::make_shared<WendleLogger>());  // others end later
    return instance;
}

void WendleLogger::Log(const LogMessage& message) {
    ConsoleLog log{SystemClock().UtcNow(), LevelOf(message.level),
                   std::string(message.channel.value_or(kDefaultChannel)),
                   Logger::GetStringOf(message.values),
                   message.level == LogLevel::Error ? StackTrace() : std::string()};
    const std::lock_guard lock(mutex_);
    logs_.push_back(std::move(log));
    if (logs_.size() > kMaxLogs) logs_.pop_front();
}

std::vector<ConsoleLog> WendleLogger::GetLogs() const {
    const std::lock_guard lock(mutex_);
    return {logs_.begin(), logs_.end()};
}

}  // namespace grindle
