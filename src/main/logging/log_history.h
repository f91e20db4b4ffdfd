#pragma once

#include <deque>
#include <mutex>
#include <string>

#include "foundation/logging/logger.h"

namespace grindle {

// Keeps the latest lines of the log, for reports about what went wrong.
class LogHistory : public Loggable {
  public:
    void Log(const LogMessage& message) override;
    // One a line, the newest first, so that whoever cuts the text off loses the oldest.
    std::string Text() const;

  private:
    static constexpr size_t kMost = 500;

    mutable std::mutex mutex_;
    std::deque<std::string> lines_;
};

}  // namespace grindle
