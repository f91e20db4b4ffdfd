#pragma once

#include "foundation/logging/logger.h"

namespace grindle {

// Writes every message as a line: warnings and errors to the error stream, errors with the stack
// that they came from.
class ConsoleLogger : public Loggable {
  public:
    void Log(const LogMessage& message) override;
};

}  // namespace grindle
