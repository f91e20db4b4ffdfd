/*
 * Keeps a bounded history of log lines that many threads write and read. Log builds a complete
 * line first and takes the mutex only to store it, merging it with the last line if the message is
 * the same. Readers copy pointers or values under the same mutex, so a stored line must never be
 * altered in place. The two atomic counters let a reader notice changes without locking.
 */
#include "foundation/logging/wendle_logger.h"

#include <algorithm>

#include "foundation/platform/developer_run.h"
#include "foundation/platform/stack_trace.h"

namespace grindle {
namespace {

ConsoleLevel LevelOf(LogLevel level) {
    switch (level) {
        case LogLevel::Info:
            return ConsoleLevel::Info;
        case LogLevel::Warn:
            return ConsoleLevel::Warn;
        case LogLevel::Error:
            return ConsoleLevel::Error;
        // Debug and Log both end up here, as ConsoleLevel has no level of its own for Log.
        default:
            return ConsoleLevel::Debug;
    }
}

}  // namespace

const std::shared_ptr<WendleLogger>& WendleLogger::Instance() {
    static const auto& instance = *new auto(std::make_shared<WendleLogger>(
        IsDeveloperRun() ? kMaxLogsOfDevelopers : kMaxLogs));  // objects that end later still log
    return instance;
}

void WendleLogger::Log(const LogMessage& message) {
    auto log = std::make_shared<ConsoleLog>();
    log->time = SystemClock().UtcNow();
    log->level = LevelOf(message.level);
    log->channel = message.channel.value_or(kDefaultChannel);
    std::vector<LogValue> words;
    for (const LogValue& value : message.values) {
        const auto* object = std::get_if<LogValue::Object>(&value.Get());
        const Live* live = object ? object->live.Get() : nullptr;
        // A call stack among the values becomes the line's stack trace instead of part of its
        // message. For an error, the stack taken below replaces it.
        if (const auto* stack = dynamic_cast<const CallStack*>(live)) {
            log->stackTrace = stack->lines;
        } else {
            words.push_back(value);
        }
    }
    log->SetMessage(words);
    if (message.level == LogLevel::Error) log->stackTrace = StackTrace();

    const std::lock_guard lock(mutex_);
    // Raised while the mutex is held: whoever sees the new number and then asks for the lines
    // waits until the change is complete.
    state_.fetch_add(1, std::memory_order_release);
    // Counted before the comparison below, so a repeated error counts each time.
    if (log->level >= ConsoleLevel::Error) errors_.fetch_add(1, std::memory_order_release);
    // Only the text is compared, so a repetition keeps the time, level, channel and stack of the
    // first line.
    if (!logs_.empty() && logs_.back()->message == log->message) {
        // The last line is replaced, not changed: other threads may be reading it.
        logs_.back() = std::make_shared<ConsoleLog>(*logs_.back());
        ++logs_.back()->repeats;
        return;
    }
    if (std::ranges::find(channels_, log->channel) == channels_.end()) {
        // A channel stays listed after its last line has dropped out, until Clear.
        channels_.push_back(log->channel);
    }
    logs_.push_back(std::move(log));
    if (logs_.size() > maxLogs_) logs_.pop_front();
}

void WendleLogger::Clear() {
    const std::lock_guard lock(mutex_);
    // The state moves on rather than back to zero, so readers notice the clearing; the error count
    // stays as it is.
    state_.fetch_add(1, std::memory_order_release);
    logs_.clear();
    channels_ = {kAllChannels, kDefaultChannel};
}

std::vector<ConsoleLog> WendleLogger::GetLogs() const {
    std::vector<ConsoleLog> logs;
    for (const auto& log : Snapshot()) logs.push_back(*log);
    return logs;
}

std::vector<std::shared_ptr<const ConsoleLog>> WendleLogger::Snapshot() const {
    const std::lock_guard lock(mutex_);
    // Copies only pointers, which keeps the lock short; the lines live on even if they are dropped
    // from the log meanwhile.
    return {logs_.begin(), logs_.end()};
}

std::shared_ptr<const ConsoleLog> WendleLogger::LastError() const {
    const std::lock_guard lock(mutex_);
    // Searches from the newest line. The result can be null although Errors() is above zero, once
    // the error has dropped out or been cleared.
    const auto last = std::find_if(logs_.rbegin(), logs_.rend(), [](const auto& log) {
        return log->level >= ConsoleLevel::Error;
    });
    return last == logs_.rend() ? nullptr : *last;
}

std::vector<std::string> WendleLogger::Channels() const {
    const std::lock_guard lock(mutex_);
    return channels_;
}

}  // namespace grindle
