#pragma once

#include <gtest/gtest.h>

#include "foundation/logging/console_logger.h"

namespace grindle {

// The log of the tests: an error in it fails the test that runs. One that expects errors has a
// CapturedLog.
class StrictLog : public ConsoleLogger {
  public:
    void Log(const LogMessage& message) override {
        ConsoleLogger::Log(message);
        if (message.level != LogLevel::Error) return;
        ADD_FAILURE() << "Error in the log: " << Logger::GetStringOf(message.values);
    }
};

}  // namespace grindle
