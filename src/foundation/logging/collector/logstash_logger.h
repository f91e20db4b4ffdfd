#pragma once

#include <deque>
#include <memory>
#include <mutex>
#include <optional>
#include <string>

#include "foundation/logging/collector/logstash_sender.h"
#include "foundation/logging/collector/repetition_filter.h"
#include "foundation/logging/logger.h"

namespace grindle {

// Sends what is logged, from a certain level on, to the log collector:
//
//     const auto collector = std::make_shared<LogstashLogger>(settings);
//     Logger::Init({std::make_shared<ConsoleLogger>(), collector});
//
// Whoever ends the logger closes it first: the sender's thread logs as well, and must not be the
// last to let go of it.
class LogstashLogger : public Loggable {
  public:
    explicit LogstashLogger(const LogstashLoggerSettings& settings)
        : LogstashLogger(settings, std::make_unique<LogstashSender>(settings)) {}
    LogstashLogger(LogstashLoggerSettings settings, std::unique_ptr<ILogstashSender> sender)
        : settings_(std::move(settings)), sender_(std::move(sender)) {}

    void Log(const LogMessage& message) override;

    // Sends a report whatever its level, with what every record tells.
    void SendWithStandardFields(std::string_view message, LogFields fields = {},
                                std::optional<int> errorCode = {});
    void Close() { sender_->Close(); }

  private:
    void Remember(const LogMessage& message, const std::string& text);
    std::string PreviousLogMessages();

    const LogstashLoggerSettings settings_;
    const std::unique_ptr<ILogstashSender> sender_;

    // The lock of what follows, never held while anything else is called: the sender logs.
    std::mutex mutex_;
    RepetitionFilter repetitions_;
    std::deque<std::string> history_;
};

}  // namespace grindle
