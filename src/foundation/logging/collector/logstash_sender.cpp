/*
 * Carries records from the logging threads to the collector. Send writes a record to the spool,
 * queues it in memory and makes sure that the sending thread exists; that thread takes records
 * from the front of the queue, opens a connection and sends until no more come for a while. A
 * record's file is removed only after its text was written to the connection. One mutex guards the
 * queue and another the starting and closing of the thread, and neither is held while logging,
 * because a logged line can come back to Send.
 */
#include "foundation/logging/collector/logstash_sender.h"

#include <cstdio>
#include <exception>
#include <utility>

#include "foundation/logging/collector/reconnect_delay.h"
#include "foundation/logging/logger.h"
#include "foundation/sockets/socket_error.h"
#include "foundation/sockets/tcp_stream.h"
#include "foundation/time/time_form.h"

namespace grindle {
namespace {

constexpr std::chrono::seconds kNetworkPatience{30};

SteadyTime In(Ticks time) {
    return std::chrono::steady_clock::now() + time;
}

// The sender's own troubles go to the console alone: through the logger they would come back here.
void SystemLog(const std::string& text) {
    const std::string line =
        UtcRoundTripText(SystemClock().UtcNow()) + "\tLogstashSender\t" + text + "\n";
    std::fputs(line.c_str(), stdout);
}

// Nobody notifies the condition and its predicate stays false, so the wait ends when the time is
// over or, earlier, when a stop is requested.
void Sleep(Ticks time, const std::stop_token& stop) {
    std::mutex mutex;
    std::unique_lock lock(mutex);
    std::condition_variable_any never;
    never.wait_until(lock, stop, In(time), [] { return false; });
}

void WriteAll(std::string_view text, TcpStream& stream, const SocketWaiter& waiter) {
    std::span bytes(reinterpret_cast<const uint8_t*>(text.data()), text.size());
    while (!bytes.empty()) {
        // A write may take only part of the bytes. The patience of 30 seconds starts anew after
        // each part, so a slow collector is tolerated as long as it keeps taking something.
        bytes = bytes.subspan(stream.Write(bytes));
        if (!bytes.empty() &&
            waiter.Wait(stream.Socket(), SocketWaiter::CanWrite, In(kNetworkPatience)) == 0) {
            throw SocketTimeOut("The log collector takes nothing");
        }
    }
}

}  // namespace

LogstashSender::LogstashSender(LogstashLoggerSettings settings)
    : settings_(std::move(settings)),
      spool_(settings_.TransactionDirectory, settings_.MaxSpoolSize) {
    if (spool_.HasFiles()) EnsureThread();
}

void LogstashSender::QueueEarlierRecords() {
    try {
        std::vector<Record> records = spool_.Load();
        const std::lock_guard lock(mutex_);
        // The sizes are added up before the texts are moved out below. These records count towards
        // the memory limit but are not refused by it.
        for (const Record& record : records) queuedBytes_ += record.text.size();
        // Goes to the front, because new records may have been queued while the files were read.
        queue_.insert(queue_.begin(), std::move_iterator(records.begin()),
                      std::move_iterator(records.end()));
    } catch (const std::exception& error) {
        SystemLog(std::string("Cannot read what was left to send: ") + error.what());
    }
}

// When saving fails the record has no key, but it is still queued and sent from memory.
void LogstashSender::Send(std::string_view message, const LogFields& fields) {
    Record record{{}, ToRecord(message, fields, settings_.MaxFieldLength)};
    try {
        if (!settings_.TransactionDirectory.empty()) record.key = spool_.Add(record.text);
        SystemLog("Queuing " + std::to_string(record.text.size()) + " bytes to logstash. " +
                  (record.key ? "Saved at " + spool_.PathOf(*record.key).string() : "Not saved."));
    } catch (const std::exception& error) {
        SystemLog(std::string("Queuing to logstash without saving: ") + error.what());
    }
    {
        const std::lock_guard lock(mutex_);
        // When the queue is full, a record waits on the disk alone, for the next run.
        if (queuedBytes_ < settings_.MaxOfflineStorage) {
            // Only what was queued before is compared with the limit, so the last record may
            // exceed it: with a limit of 100 and 90 bytes queued, one of 30 is accepted and the
            // next is refused.
            queuedBytes_ += record.text.size();
            queue_.push_back(std::move(record));
        }
    }
    added_.notify_one();
    EnsureThread();
}

void LogstashSender::EnsureThread() {
    {
        const std::lock_guard lock(startMutex_);
        // The exchange lets just one caller start a thread. Once a thread has ended and reset the
        // flag, the next record can start another.
        if (closed_ || running_.exchange(true)) return;
        thread_ = Thread([this](const std::stop_token& stop) { Run(stop); });
    }
    // This line may come back here as a record, so the thread has to be there, and no lock held.
    Logger::InfoCh("logstash", "Starting logstash sender thread");
}

void LogstashSender::Close() {
    {
        const std::lock_guard lock(startMutex_);
        closed_ = true;
    }
    // With closed_ set, no new thread can replace this one. The lock is already released, because
    // the ending thread may still log and come to EnsureThread, and would then wait for it
    // forever.
    thread_.RequestStop();
    thread_.Join();
}

std::optional<LogstashSender::Record> LogstashSender::Take(const std::stop_token& stop,
                                                           SteadyTime until) {
    std::unique_lock lock(mutex_);
    added_.wait_until(lock, stop, until, [this] { return !queue_.empty(); });
    // A stop wins over waiting records: they stay in the queue, and those that were saved stay on
    // the disk.
    if (queue_.empty() || stop.stop_requested()) return std::nullopt;
    Record record = std::move(queue_.front());
    queue_.pop_front();
    queuedBytes_ -= record.text.size();
    return record;
}

std::optional<LogstashSender::Record> LogstashSender::WaitForRecord(const std::stop_token& stop) {
    // A first try without waiting keeps the two console lines for times when the thread really
    // sleeps.
    if (std::optional<Record> record = Take(stop, In(Ticks(0)))) return record;
    SystemLog("Sleeping until something happens");
    std::optional<Record> record = Take(stop, SteadyTime::max());
    SystemLog("Woke up");
    return record;
}

void LogstashSender::Run(const std::stop_token& stop) {
    QueueEarlierRecords();
    ReconnectDelay delay(settings_);
    while (std::optional<Record> record = WaitForRecord(stop)) {
        try {
            // False ends the thread instead of trying again; a later Send may start a new one.
            if (!SendOverNewConnection(std::move(*record), stop)) break;
        } catch (const SocketError& error) {
            SystemLog(std::string("Socket error ") + error.what());
        } catch (const std::exception& error) {
            SystemLog(std::string("Failed to send logstash stream: ") + error.what());
        }
        // The pause follows each connection, successful or not, and grows for as long as this
        // thread lives: by default 10 s, 12.5 s, about 15.6 s, up to 3 minutes.
        Sleep(delay.Next(), stop);
    }
    running_ = false;  // last, because whoever sees it waits for the end of this thread
}

bool LogstashSender::SendOverNewConnection(Record record, const std::stop_token& stop) {
    const SocketWaiter waiter(stop);
    TcpStream stream =
        TcpStream::Connect(settings_.Host, settings_.Port, waiter, In(kNetworkPatience));
    if (settings_.IsSSL()) {
        try {
            stream.StartTls(settings_.Host, waiter, In(kNetworkPatience));
        } catch (const SocketError& error) {
            // A handshake that fails while the sender is being stopped is not reported.
            if (!stop.stop_requested()) Logger::Warn("SSL failed with exception", error);
            return false;
        }
    }
    SendAll(std::move(record), stream, waiter);
    return true;
}

void LogstashSender::SendAll(Record first, TcpStream& stream, const SocketWaiter& waiter) {
    // The connection stays open for further records, and the loop ends when none arrives within
    // LogSendWaitBeforeClosing or a stop is requested.
    for (std::optional<Record> record = std::move(first); record;
         record = Take(waiter.Stop(), In(settings_.LogSendWaitBeforeClosing))) {
        // Reading shows whether the collector is still there, although it has nothing to tell.
        uint8_t ignored[256];
        stream.Read(ignored);
        if (stream.Ended()) throw SocketError("The log collector has hung up");

        WriteAll(record->text, stream, waiter);
        // An exception further up skips this, which leaves the file for a later run.
        if (record->key) spool_.Remove(*record->key);
        SystemLog("Sent " + std::to_string(record->text.size()) + " bytes to logstash" +
                  (record->key ? ", deleted log " + std::to_string(*record->key) : ""));
        Sleep(settings_.LogSendInterval, waiter.Stop());
    }
}

}  // namespace grindle
