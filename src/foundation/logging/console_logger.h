#pragma once

#include "foundation/logging/logger.h"

namespace grindle {

// Writes every message as a line: warnings and errors to the error stream, errors with the stack
// that they came from.
class ConsoleLogger : public Loggable {
  public:
    void Init() override {}
    void Log(LogMessage message) override;
    void Info(LogMessage message) override;
    void Warn(LogMessage message) override;
    void Error(int errorCode, LogMessage message) override;
    void LogCh(std::string_view channel, LogMessage message) override;
    void DebugCh(std::string_view channel, LogMessage message) override;
    void InfoCh(std::string_view channel, LogMessage message) override;
    void WarnCh(std::string_view channel, LogMessage message) override;
    void ErrorCh(std::string_view channel, int errorCode, LogMessage message) override;
};

}  // namespace grindle
