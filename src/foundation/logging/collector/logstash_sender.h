#pragma once

#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <optional>
#include <stop_token>
#include <string>
#include <string_view>

#include "foundation/logging/collector/log_spool.h"
#include "foundation/logging/collector/logstash_settings.h"
#include "foundation/threads/thread.h"

namespace grindle {

class SocketWaiter;
class TcpStream;

// Takes records for the log collector. For any thread; never throws.
class ILogstashSender {
  public:
    virtual ~ILogstashSender() = default;
    virtual void Send(std::string_view message, const LogFields& fields) = 0;
    // Ends the sending; records that come later wait for the next run of the program.
    virtual void Close() {}
};

// Sends records over a connection that it opens when there are some, from a thread of its own.
// Until a record is sent it also lies in the spool. When a connection breaks, the record that was
// on its way stays there for the next run of the program.
class LogstashSender : public ILogstashSender {
  public:
    // The sender begins with what earlier runs have left. Its thread reads that: it may be a lot.
    explicit LogstashSender(LogstashLoggerSettings settings);

    void Send(std::string_view message, const LogFields& fields) override;
    void Close() override;

  private:
    using Record = LogSpool::Record;

    void EnsureThread();
    void QueueEarlierRecords();
    void Run(const std::stop_token& stop);
    // Sends that record and all that follow. False when the collector cannot prove who it is.
    bool SendOverNewConnection(Record record, const std::stop_token& stop);
    void SendAll(Record record, TcpStream& stream, const SocketWaiter& waiter);
    // The oldest record in the queue. Waits for one until the given time; none when there is none
    // by then or the thread shall stop.
    std::optional<Record> Take(const std::stop_token& stop, SteadyTime until);
    std::optional<Record> WaitForRecord(const std::stop_token& stop);

    const LogstashLoggerSettings settings_;
    LogSpool spool_;

    std::mutex mutex_;  // guards the queue and its size
    std::deque<Record> queue_;
    size_t queuedBytes_ = 0;
    std::condition_variable_any added_;

    std::mutex startMutex_;  // guards the thread
    bool closed_ = false;
    std::atomic<bool> running_{false};
    Thread thread_;
};

}  // namespace grindle
