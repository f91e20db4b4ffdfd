#pragma once

#include <memory>
#include <string>

#include "foundation/logging/console_logger.h"

namespace grindle {

// Keeps what is logged from the console and in one text instead: a line for each message, errors
// with their number in front.
class CapturedLog {
  public:
    CapturedLog() { Logger::Init({sink_}); }
    ~CapturedLog() { Logger::Init({std::make_shared<ConsoleLogger>()}); }

    std::string Take() { return std::exchange(sink_->text, {}); }

  private:
    struct Sink : Loggable {
        void Add(LogMessage message) { text += Logger::GetStringOf(message) + '\n'; }
        void Init() override {}
        void Log(LogMessage message) override { Add(message); }
        void Info(LogMessage message) override { Add(message); }
        void Warn(LogMessage message) override { Add(message); }
        void Error(int errorCode, LogMessage message) override {
            text += std::to_string(errorCode) + ' ';
            Add(message);
        }
        void LogCh(std::string_view, LogMessage message) override { Add(message); }
        void DebugCh(std::string_view, LogMessage message) override { Add(message); }
        void InfoCh(std::string_view, LogMessage message) override { Add(message); }
        void WarnCh(std::string_view, LogMessage message) override { Add(message); }
        void ErrorCh(std::string_view, int errorCode, LogMessage message) override {
            Error(errorCode, message);
        }
        std::string text;
    };
    std::shared_ptr<Sink> sink_ = std::make_shared<Sink>();
};

}  // namespace grindle
