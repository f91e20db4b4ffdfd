#pragma once

#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "foundation/logging/log_message.h"

namespace grindle {

// A place that log messages go to. Called from any thread.
class Loggable {
  public:
    virtual ~Loggable() = default;
    virtual void Log(const LogMessage& message) = 0;
};

// The one way into the log, for the whole program and from any thread:
//
//     Logger::WarnCh("config", "Error saving to", path);
//
// Every sink gets every call, in order, with nothing changed but secrets, which are hidden.
class Logger {
  public:
    // Replaces the sinks and lets go of the old ones. At first the console gets all messages.
    static void Init(std::vector<std::shared_ptr<Loggable>> loggers);

    template <class... T>
    static void Log(T&&... values) {
        Send(LogLevel::Log, {}, {}, std::forward<T>(values)...);
    }
    template <class... T>
    static void Info(T&&... values) {
        Send(LogLevel::Info, {}, {}, std::forward<T>(values)...);
    }
    template <class... T>
    static void Warn(T&&... values) {
        Send(LogLevel::Warn, {}, {}, std::forward<T>(values)...);
    }
    template <class... T>
    static void Error(int errorCode, T&&... values) {
        Send(LogLevel::Error, {}, errorCode, std::forward<T>(values)...);
    }
    template <class... T>
    static void LogCh(std::string_view channel, T&&... values) {
        Send(LogLevel::Log, channel, {}, std::forward<T>(values)...);
    }
    template <class... T>
    static void DebugCh(std::string_view channel, T&&... values) {
        Send(LogLevel::Debug, channel, {}, std::forward<T>(values)...);
    }
    template <class... T>
    static void InfoCh(std::string_view channel, T&&... values) {
        Send(LogLevel::Info, channel, {}, std::forward<T>(values)...);
    }
    template <class... T>
    static void WarnCh(std::string_view channel, T&&... values) {
        Send(LogLevel::Warn, channel, {}, std::forward<T>(values)...);
    }
    template <class... T>
    static void ErrorCh(std::string_view channel, int errorCode, T&&... values) {
        Send(LogLevel::Error, channel, errorCode, std::forward<T>(values)...);
    }

    // The values' texts with one blank between each two.
    static std::string GetStringOf(std::span<const LogValue> values);
    // A stable nine-digit number for a failure that has none of its own.
    static int CreateErrorHash(std::optional<std::string_view> text);

  private:
    template <class... T>
    static void Send(LogLevel level, std::optional<std::string_view> channel,
                     std::optional<int> errorCode, T&&... values) {
        // The array has one value more than the call, because no array may be empty.
        const LogValue all[] = {LogValue(std::forward<T>(values))..., LogValue()};
        Send({level, channel, errorCode, {all, sizeof...(T)}});
    }
    static void Send(LogMessage message);
};

}  // namespace grindle
