/*
 * Runs the sender against a collector on a local port, with a temporary folder as its spool.
 * Records left in the folder and newly logged ones travel over the connection, and what cannot be
 * delivered stays in the folder for the next run. The collector gathers all it receives in one
 * text, under a mutex shared between its thread and the test, so the tests can check content,
 * order and the ends of connections together.
 */
#include "foundation/logging/collector/logstash_sender.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "foundation/files/write_file_safely.h"
#include "foundation/logging/collector/reconnect_delay.h"
#include "support/captured_log.h"
#include "support/temporary_folder.h"
#include "support/tls_front.h"
#include "support/wait_until.h"

namespace grindle {
namespace {

using namespace std::chrono_literals;

// A collector that keeps the lines it gets, and a "|" for each connection that ends.
class Collector {
  public:
    int Port() const { return listener_.Port(); }

    // Everything that has come, once it ends with this text.
    std::string WaitFor(std::string_view end) {
        std::unique_lock lock(mutex_);
        // After ten seconds the text is returned as it is, so a failed comparison shows what did
        // arrive.
        arrived_.wait_for(lock, 10s, [&] { return text_.ends_with(end); });
        return text_;
    }

  private:
    void Run(const std::stop_token& stop) {
        const SocketWaiter waiter(stop);
        while (listener_.WaitForSomebody(waiter)) {
            TcpStream client(listener_.Accept());
            // The stop is asked for here too, since a sender may keep its connection open for as
            // long as it likes.
            while (!client.Ended() && !stop.stop_requested()) {
                waiter.Wait(client.Socket(), SocketWaiter::CanRead, SteadyTime::clock::now() + 10s);
                char bytes[4096];
                const size_t count = client.Read({reinterpret_cast<uint8_t*>(bytes), sizeof bytes});
                Add({bytes, count});
            }
            Add("|");
        }
    }
    void Add(std::string_view text) {
        const std::lock_guard lock(mutex_);
        text_ += text;
        arrived_.notify_all();
    }

    TcpListener listener_;
    std::mutex mutex_;
    std::condition_variable arrived_;
    std::string text_;
    // Declared last, because the thread uses the members above from its first moment.
    Thread thread_{[this](const std::stop_token& stop) { Run(stop); }};
};

std::string Record(const std::string& message) {
    return "{\"@message\":\"" + message + "\",\"@fields\":{}}\n";
}

struct LogstashSenderTest : testing::Test {
    LogstashLoggerSettings Settings(int port) const {
        return {.Host = "localhost",
                .Port = port,
                .TransactionDirectory = folder / "logs",
                .InitialReconnectDelay = 1ms,
                .LogSendInterval = 1ms,
                .LogSendWaitBeforeClosing = 200ms};
    }
    std::ptrdiff_t Waiting() const {
        return std::distance(std::filesystem::directory_iterator(folder / "logs"), {});
    }
    const TemporaryFolder folder;
    CapturedLog log;
};

TEST_F(LogstashSenderTest, SendsWhatWasLeftAndWhatIsLogged) {
    const std::string left = Record("one") + Record("two");
    for (const char* text : {"one", "two"}) LogSpool(folder / "logs", 1000).Add(Record(text));
    Collector collector;
    LogstashSender sender(Settings(collector.Port()));
    // The "|" shows that the sender hangs up when it has nothing more to send. The later record
    // therefore comes over a second connection.
    EXPECT_EQ(collector.WaitFor("|"), left + "|");
    EXPECT_EQ(Waiting(), 0);

    sender.Send("later", {});
    EXPECT_EQ(collector.WaitFor("\n"), left + "|" + Record("later"));
    EXPECT_EQ(log.Take(), "Starting logstash sender thread\n");
}

TEST_F(LogstashSenderTest, TellsNothingToAStranger) {
    Collector collector;
    const TlsFront front(collector.Port());
    LogstashLoggerSettings settings = Settings(front.Port());
    settings.UseSsl = true;
    {
        LogstashSender sender(settings);
        sender.Send("secret", {});
        std::string text;
        EXPECT_TRUE(WaitUntil([&] {
            text += log.Take();
            return text.find("SSL failed with exception") != std::string::npos;
        }));
    }
    // The record was not delivered, so it is still on disk when the sender is gone.
    EXPECT_EQ(Waiting(), 1);

    setenv("SSL_CERT_FILE", front.CertificateFile().c_str(), 1);
    const LogstashSender sender(settings);
    // The second sender finds the record in the folder; nothing is sent here. The text has no "|"
    // in front, so the refused handshake never opened a connection to the collector.
    EXPECT_EQ(collector.WaitFor("\n"), Record("secret"));
    unsetenv("SSL_CERT_FILE");
}

TEST_F(LogstashSenderTest, KeepsRecordsInMemoryWhenTheDiskRefusesThem) {
    // The spool cannot make its folder over this file, so the record can reach the collector only
    // from memory.
    WriteFileSafely(folder / "logs", {});  // a file where the folder should be
    Collector collector;
    LogstashSender sender(Settings(collector.Port()));
    sender.Send("one", {});
    EXPECT_EQ(collector.WaitFor("\n"), Record("one"));
}

TEST_F(LogstashSenderTest, LeavesTheRestToTheNextRun) {
    const TcpListener deserted(0, TcpListener::Closed);
    LogstashLoggerSettings settings = Settings(deserted.Port());
    // The wait after a failed connection is an hour, so the test ends soon only if Close
    // interrupts it.
    settings.InitialReconnectDelay = 1h;
    settings.MaxOfflineStorage = 1;
    {
        LogstashSender sender(settings);
        for (const char* text : {"one", "two", "three"}) sender.Send(text, {});
        sender.Close();  // at once, though it has an hour to wait
        // A record sent after Close is still written to the folder, which makes it the fourth
        // file. MaxOfflineStorage is 1, so that setting counts neither records nor bytes.
        sender.Send("four", {});
    }
    EXPECT_EQ(Waiting(), 4);
}

TEST(ReconnectDelay, GrowsToThreeMinutes) {
    ReconnectDelay delay({});
    const Ticks first[] = {delay.Next(), delay.Next(), delay.Next()};
    // The delay grows by a quarter each time: 10, 12.5, 15.625 seconds.
    EXPECT_EQ(first[0], 10s);
    EXPECT_EQ(first[1], 12500ms);
    EXPECT_EQ(first[2], 15625ms);
    // Takes the 4th to the 12th delay. The 13th is about 145.5 seconds, and the 14th would be
    // about 181.9, so it is held at 180.
    for (int i = 4; i < 13; ++i) delay.Next();
    EXPECT_LT(delay.Next(), 3min);
    EXPECT_EQ(delay.Next(), 3min);
    EXPECT_EQ(delay.Next(), 3min);
}

}  // namespace
}  // namespace grindle
