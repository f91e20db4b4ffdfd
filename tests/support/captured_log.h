#pragma once

#include <memory>
#include <mutex>
#include <string>

#include "foundation/logging/console_logger.h"

namespace grindle {

// Keeps what is logged from the console and in one text instead: a line for each message, errors
// with their number in front.
class CapturedLog {
  public:
    explicit CapturedLog(LogLevel least = LogLevel::Debug) {
        sink_->least = least;
        Logger::Init({sink_});
    }
    ~CapturedLog() { Logger::Init({Usual}); }

    // Where the log goes otherwise.
    static inline std::shared_ptr<Loggable> Usual = std::make_shared<ConsoleLogger>();

    std::string Take() {
        const std::lock_guard lock(sink_->mutex);
        return std::exchange(sink_->text, {});
    }

  private:
    struct Sink : Loggable {
        void Log(const LogMessage& message) override {
            if (message.level < least) return;
            const std::lock_guard lock(mutex);
            if (message.errorCode) text += std::to_string(*message.errorCode) + ' ';
            text += Logger::GetStringOf(message.values) + '\n';
        }
        LogLevel least = LogLevel::Debug;
        std::mutex mutex;
        std::string text;
    };
    std::shared_ptr<Sink> sink_ = std::make_shared<Sink>();
};

}  // namespace grindle
