#pragma once

#include <deque>
#include <memory>
#include <mutex>
#include <vector>

#include "foundation/logging/console_log.h"
#include "foundation/logging/logger.h"

namespace grindle {

// The log store: keeps the latest lines of the log for the debug console, for the mails of players and
// for the log collector. For any thread.
class WendleLogger : public Loggable {
  public:
    // The one of the program, which gets all that is logged.
    static const std::shared_ptr<WendleLogger>& Instance();

    void Log(const LogMessage& message) override;
    // Copies, the oldest first. Errors have the stack that they came from.
    std::vector<ConsoleLog> GetLogs() const;

  private:
    static constexpr size_t kMaxLogs = 500;

    mutable std::mutex mutex_;
    std::deque<ConsoleLog> logs_;
};

}  // namespace grindle
