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
        void Log(const LogMessage& message) override {
            if (message.errorCode) text += std::to_string(*message.errorCode) + ' ';
            text += Logger::GetStringOf(message.values) + '\n';
        }
        std::string text;
    };
    std::shared_ptr<Sink> sink_ = std::make_shared<Sink>();
};

}  // namespace grindle
