#pragma once

#include <initializer_list>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/logging/log_value.h"

namespace grindle {

using LogMessage = std::span<const LogValue>;

// A place that log messages go to. Called from any thread.
class Loggable {
  public:
    virtual ~Loggable() = default;
    virtual void Init() = 0;
    virtual void Log(LogMessage message) = 0;
    virtual void Info(LogMessage message) = 0;
    virtual void Warn(LogMessage message) = 0;
    virtual void Error(int errorCode, LogMessage message) = 0;
    virtual void LogCh(std::string_view channel, LogMessage message) = 0;
    virtual void DebugCh(std::string_view channel, LogMessage message) = 0;
    virtual void InfoCh(std::string_view channel, LogMessage message) = 0;
    virtual void WarnCh(std::string_view channel, LogMessage message) = 0;
    virtual void ErrorCh(std::string_view channel, int errorCode, LogMessage message) = 0;
};

// The one way into the log, for the whole program and from any thread:
//
//     Logger::WarnCh("config", "Error saving to", path);
//
// It filters and formats nothing; every sink gets every call, in order.
class Logger {
  public:
    // Replaces the sinks. Until then the console has them all.
    static void Init(std::vector<std::shared_ptr<Loggable>> loggers);
    static bool Initialised();

    template <class... T>
    static void Log(const T&... values) {
        const Values<sizeof...(T)> message{LogValue(values)...};
        SendLog(message);
    }
    template <class... T>
    static void Info(const T&... values) {
        const Values<sizeof...(T)> message{LogValue(values)...};
        SendInfo(message);
    }
    template <class... T>
    static void Warn(const T&... values) {
        const Values<sizeof...(T)> message{LogValue(values)...};
        SendWarn(message);
    }
    template <class... T>
    static void Error(int errorCode, const T&... values) {
        const Values<sizeof...(T)> message{LogValue(values)...};
        SendError(errorCode, message);
    }
    template <class... T>
    static void LogCh(std::string_view channel, const T&... values) {
        const Values<sizeof...(T)> message{LogValue(values)...};
        SendLogCh(channel, message);
    }
    template <class... T>
    static void DebugCh(std::string_view channel, const T&... values) {
        const Values<sizeof...(T)> message{LogValue(values)...};
        SendDebugCh(channel, message);
    }
    template <class... T>
    static void InfoCh(std::string_view channel, const T&... values) {
        const Values<sizeof...(T)> message{LogValue(values)...};
        SendInfoCh(channel, message);
    }
    template <class... T>
    static void WarnCh(std::string_view channel, const T&... values) {
        const Values<sizeof...(T)> message{LogValue(values)...};
        SendWarnCh(channel, message);
    }
    template <class... T>
    static void ErrorCh(std::string_view channel, int errorCode, const T&... values) {
        const Values<sizeof...(T)> message{LogValue(values)...};
        SendErrorCh(channel, errorCode, message);
    }

    // The values' texts with one blank between each two.
    static std::string GetStringOf(LogMessage message);
    // A stable nine-digit number for a failure that has none of its own.
    static int CreateErrorHash(std::optional<std::string_view> text);

  private:
    // An array that may be empty.
    template <size_t N>
    struct Values {
        LogValue values[N ? N : 1];
        operator LogMessage() const { return LogMessage(values, N); }  // NOLINT
    };

    static void SendLog(LogMessage message);
    static void SendInfo(LogMessage message);
    static void SendWarn(LogMessage message);
    static void SendError(int errorCode, LogMessage message);
    static void SendLogCh(std::string_view channel, LogMessage message);
    static void SendDebugCh(std::string_view channel, LogMessage message);
    static void SendInfoCh(std::string_view channel, LogMessage message);
    static void SendWarnCh(std::string_view channel, LogMessage message);
    static void SendErrorCh(std::string_view channel, int errorCode, LogMessage message);
};

}  // namespace grindle
