#pragma once

#include <atomic>
#include <cstdint>
#include <deque>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "foundation/logging/console_log.h"
#include "foundation/logging/logger.h"

namespace grindle {

// The log store: keeps the latest lines of the log for the debug console, for the mails of players
// and for the log collector. For any thread; who reads it gets what stood there at that moment, and
// may log meanwhile.
class WendleLogger : public Loggable {
  public:
    static constexpr const char* kAllChannels = " * ";
    static constexpr const char* kDefaultChannel = " - ";
    static constexpr size_t kMaxLogs = 500;
    static constexpr size_t kMaxLogsOfDevelopers = 5000;

    explicit WendleLogger(size_t maxLogs = kMaxLogs) : maxLogs_(maxLogs) {}
    // The log store of the program, which gets all that is logged.
    static const std::shared_ptr<WendleLogger>& Instance();

    // A message that is the same as the last one only counts as its repetition.
    void Log(const LogMessage& message) override;
    void Clear();

    // The lines of the log, oldest first. Errors have the stack that they came from.
    std::vector<ConsoleLog> GetLogs() const;
    std::vector<std::shared_ptr<const ConsoleLog>> Snapshot() const;
    // The channels: that of all, that of messages without one, then each in the order of first use.
    std::vector<std::string> Channels() const;
    // A number that changes with every change of the log.
    int64_t State() const { return state_.load(std::memory_order_acquire); }
    // How many errors there were, and the last of them, or null.
    int64_t Errors() const { return errors_.load(std::memory_order_acquire); }
    std::shared_ptr<const ConsoleLog> LastError() const;

  private:
    const size_t maxLogs_;
    mutable std::mutex mutex_;
    std::deque<std::shared_ptr<ConsoleLog>> logs_;
    std::vector<std::string> channels_{kAllChannels, kDefaultChannel};
    std::atomic<int64_t> state_{0};
    std::atomic<int64_t> errors_{0};
};

}  // namespace grindle
