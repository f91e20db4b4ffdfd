#pragma once

#include <gtest/gtest.h>

#include "foundation/logging/console_logger.h"

namespace grindle {

// The log of the tests: warnings and errors alone, or the failure of a test would be lost among the
// rest. An error fails the test that runs; one that expects errors has a CapturedLog.
class StrictLog : public ConsoleLogger {
  public:
    void Log(const LogMessage& message) override {
        if (message.level < LogLevel::Warn) return;
        ConsoleLogger::Log(message);
        if (message.level != LogLevel::Error) return;
        ADD_FAILURE() << "Error in the log: " << Logger::GetStringOf(message.values);
    }
};

}  // namespace grindle
