// Events on their way: both ways to keep them, against a service that does what the test says.
#include <gtest/gtest.h>

#include <algorithm>
#include <fstream>

#include "analytics/analytics_store.h"
#include "analytics/kinesis/dispatch_times.h"
#include "analytics/kinesis/kinesis_firehose_analytics_implementation.h"
#include "analytics/kinesis/kinesis_firehose_analytics_implementation_v2.h"
#include "support/captured_log.h"
#include "support/temporary_folder.h"
#include "support/test_clock.h"

namespace grindle {
namespace {

namespace fs = std::filesystem;

// Answers nothing by itself: the test decides when and how with Succeed() or Fail(). It holds one
// callback, so a second Send before the answer would replace the first.
struct ScriptedDispatcher : IEventDispatcher {
    void Send(std::string payload, Callback callback) override {
        sent.push_back(std::move(payload));
        answer = std::move(callback);
    }
    // The callback is taken out before it is called, because it may send the next file at once and
    // store a new callback, which clearing afterwards would wipe out. A Send must be waiting for
    // its answer.
    void Succeed() { std::exchange(answer, nullptr)({}); }
    void Fail(bool isRefused = false) {
        std::exchange(answer, nullptr)(DeliveryFailure{.isRefused = isRefused});
    }

    std::vector<std::string> sent;
    Callback answer;
};

class KinesisTest : public testing::Test {
  protected:
    std::vector<std::string> Files() const {
        std::vector<std::string> names;
        for (const auto& file : fs::directory_iterator(store.EventFolder())) {
            names.push_back(file.path().filename());
        }
        // A directory is listed in no particular order. The numbers in the names are padded with
        // zeros, so sorting by text also sorts by time and number.
        std::ranges::sort(names);
        return names;
    }
    void Write(const char* name, const std::string& text) const {
        // An ofstream does not create missing folders, and tests write files before anything else
        // has made this one.
        fs::create_directories(store.EventFolder());
        std::ofstream(store.EventFolder() / name) << text;
    }
    // The first size is how much is buffered before it goes to a file, the second the limit that
    // the file of 101 bytes goes over in a later test.
    std::unique_ptr<KinesisFireHoseAnalyticsImplementationV2> Start(int64_t bufferSize = 10) {
        return std::make_unique<KinesisFireHoseAnalyticsImplementationV2>(
            store, KinesisMessageQueue::Sizes{bufferSize, 100}, service, clock, true);
    }

    CapturedLog log;
    TemporaryFolder folder;
    AnalyticsStore store{folder.Path()};
    ScriptedDispatcher service;
    TestClock clock;
};

TEST_F(KinesisTest, SpoolsAsMuchAsFitsAndSendsFileAfterFile) {
    Write("ev.1500000000000-0000000004", "old\n");
    Write("ev.1500000000000-0000000005.x7Yz12", "hal");  // the program was killed
    Write("ev.1500000000000-0000000006", "");            // the power went before it was on the disk
    // Of the three files only the first is kept: the one with an ending after its number was never
    // finished, and the other is empty.
    auto events = Start();
    // 5 + 5 = 10 just fits: the line breaks are not counted, though the file will hold 12 bytes.
    events->LogEvent("12345");
    events->LogEvent("67890");
    EXPECT_EQ(Files().size(), 1u) << "ten bytes are not too many";
    // An eleventh byte is too many, so the first two events go to a file together. The next event
    // has 22 bytes and pushes "x" out to a file of its own, then waits in memory itself.
    events->LogEvent("x");
    events->LogEvent("a larger one than fits");
    EXPECT_EQ(Files(), (std::vector<std::string>{"ev.1500000000000-0000000004",
                                                 "ev.1700000000000-0000000000",
                                                 "ev.1700000000000-0000000001"}));
    events->SendEvents();
    // While a file is on its way, another call sends nothing.
    events->SendEvents();
    EXPECT_EQ(service.sent, (std::vector<std::string>{"old\n"}));
    service.Fail();
    // A failure is not retried at once; the next SendEvents takes the same file again.
    EXPECT_EQ(service.sent.size(), 1u);
    events->SendEvents();
    // Each success sends the next file without another call. The last one carries the large event
    // that was still in memory.
    for (int i = 0; i < 4; ++i) service.Succeed();
    EXPECT_EQ(service.sent, (std::vector<std::string>{"old\n", "old\n", "12345\n67890\n", "x\n",
                                                      "a larger one than fits\n"}));
    EXPECT_TRUE(Files().empty());
    // Events counts the four logged in this run, not the old one from the disk. Success counts
    // four files delivered, the old one among them.
    EXPECT_EQ(events->Stats().ToString(),
              "Events: 4, Queued: 0Kb, Sent: 0Kb, Success: 4, "
              "Failures: 1");
}

TEST_F(KinesisTest, WhatIsNotWantedLetsOthersPass) {
    Write("ev.1500000000000-0000000000", "bad\n");
    Write("ev.1500000000000-0000000001", "good\n");
    Write("ev.1500000000000-0000000002", std::string(101, 'x'));
    auto events = Start();
    events->SendEvents();
    service.Fail(true);
    events->SendEvents();
    service.Succeed();
    // The refused file is kept but lets the good one pass, and has its next turn after it.
    EXPECT_EQ(service.sent, (std::vector<std::string>{"bad\n", "good\n", "bad\n"}));
    EXPECT_EQ(Files().size(), 1u) << "what is too large is gone";
    service.Fail(true);
    // Refused once more, the bad file does not hold up a new event either.
    events->LogEvent("new");
    events->SendEvents();
    EXPECT_EQ(service.sent.back(), "new\n");
}

TEST_F(KinesisTest, AFullDiskLosesNothing) {
    // A plain file stands where the folder should be, so no event file can be written.
    std::ofstream(store.EventFolder()) << "no folder can be here";
    auto events = Start();
    // Each event has 7 bytes, so from the second on the buffer of 10 is too small and a write is
    // tried.
    for (int i = 0; i < 5; ++i) events->LogEvent("event " + std::to_string(i));
    events->SendEvents();
    events->Pause(true);
    EXPECT_TRUE(service.sent.empty());
    const std::string told = log.Take();
    // Equal positions from the front and from the back: the warning is not repeated at each failed
    // write.
    EXPECT_EQ(told.find("Events stay in memory"), told.rfind("Events stay in memory"));
    fs::remove(store.EventFolder());
    events->SendEvents();
    ASSERT_EQ(service.sent.size(), 1u);
    // What piled up goes out as one batch in its old order, though it is far more than the buffer
    // size.
    EXPECT_EQ(service.sent[0], "event 0\nevent 1\nevent 2\nevent 3\nevent 4\n");
}

TEST_F(KinesisTest, NumbersAreSavedBeforeTheirEventsLeaveTheMemory) {
    store.SetInt("NUM_ANALYTICS_SENT", 7);
    // The object is gone at the end of this line without Quit(), and its event with it.
    Start()->LogEvent("lost with the memory");
    // A second store on the same folder reads what is on the disk, not what the first one holds in
    // memory.
    EXPECT_EQ(AnalyticsStore(folder.Path()).GetInt("NUM_ANALYTICS_SENT"), 0);
    auto events = Start();
    events->LogEvent("a");
    // Quit() writes the event to a file, so the number has to be on the disk by then.
    events->Quit();
    EXPECT_EQ(AnalyticsStore(folder.Path()).GetInt("NUM_ANALYTICS_SENT"), 7);
    // Where numbers cannot be saved, the next run would give them to others.
    fs::remove(folder / "analytics.json");
    // A folder under the name of the file makes saving the numbers fail.
    fs::create_directories(folder / "analytics.json" / "in the way");
    store.SetInt("NUM_ANALYTICS_SENT", 8);
    // File names begin with the time, so a later clock keeps this run's file apart from the one
    // already there.
    clock.passed += std::chrono::seconds(1);
    events = Start();
    events->LogEvent("b");
    events->Quit();
    events->Quit();
    // This is still the file of "a": "b" stays in memory through both calls, as its numbers could
    // not be saved.
    EXPECT_EQ(Files().size(), 1u);
    const std::string told = log.Take();
    EXPECT_EQ(told.find("Cannot save"), told.rfind("Cannot save"));
    fs::remove_all(folder / "analytics.json");
    // With the way free again, the same event reaches the disk after all.
    events->Quit();
    EXPECT_EQ(Files().size(), 2u);
}

TEST_F(KinesisTest, InMemoryABatchGoesWhenThereIsEnoughOrTheLastOneIsLongAgo) {
    const auto start = [&] {
        KinesisFirehoseAnalyticsImplementation::SendBehaviours behaviours;
        // One of the two conditions is enough: ten bytes waiting, or a minute since the last
        // batch.
        behaviours.push_back(std::make_unique<TotalBytesEventSendBehaviour>(10));
        behaviours.push_back(
            std::make_unique<TimeIntervalEventSendBehaviour>(std::chrono::minutes(1), clock));
        return std::make_unique<KinesisFirehoseAnalyticsImplementation>(
            store, 10, std::move(behaviours), service, clock, true);
    };
    auto events = start();
    events->SendEvents();
    events->LogEvent("first");
    // Five bytes are too few, but no batch has gone out before, so this one need not wait.
    events->SendEvents();
    service.Succeed();
    events->LogEvent("123456");
    events->SendEvents();
    // Six bytes, and the last batch has only just left: neither condition holds.
    EXPECT_EQ(service.sent.size(), 1u);
    events->LogEvent("7890");
    events->LogEvent("next");
    // 6 + 4 = 10 bytes are enough. "next" would make the batch larger than ten, so it waits.
    events->SendEvents();
    EXPECT_EQ(service.sent.back(), "123456\n7890\n");

    // Away and back: one batch is on its way, one event waits, another one comes meanwhile.
    events->Pause(true);
    // 12 bytes of the batch on its way and 5 of "next\n": what has not been confirmed is saved
    // too.
    EXPECT_EQ(fs::file_size(store.EventFolder() / "persistance.json"), 17u);
    service.Succeed();
    EXPECT_EQ(fs::file_size(store.EventFolder() / "persistance.json"), 5u) << "it has arrived";
    events->LogEvent("later");
    events->Pause(false);
    // Coming back takes the saved events into memory again, and their file goes.
    EXPECT_TRUE(Files().empty());
    clock.passed += std::chrono::minutes(1);
    // Nine bytes with their line breaks are still too few; the minute that has passed sends them.
    events->SendEvents();
    EXPECT_EQ(service.sent.back(), "next\nlater\n");
    service.Fail();
    // The failed batch is kept and saved, and the next run sends it unchanged.
    events->Quit();
    events = start();
    events->SendEvents();
    EXPECT_EQ(service.sent.back(), "next\nlater\n");
}

TEST(DispatchTimes, AreReplacedUntilOneIsNoNumber) {
    CapturedLog log;
    // The text may hold several objects in a row. In the third case the quoted "1" ends the work,
    // so the number after it stays 1 though the one before became 7. A number that the text breaks
    // off after is left alone as well.
    const std::pair<const char*, const char*> cases[] = {
        {"{}", "{}"},
        {R"({"event_dispatch_time":1,"a":2}{"event_dispatch_time":-3})",
         R"({"event_dispatch_time":7,"a":2}{"event_dispatch_time":7})"},
        {R"({"event_dispatch_time":1}{"event_dispatch_time":"1"}{"event_dispatch_time":1})",
         R"({"event_dispatch_time":7}{"event_dispatch_time":"1"}{"event_dispatch_time":1})"},
        {R"({"event_dispatch_time":1)", R"({"event_dispatch_time":1)"},
    };
    for (const auto& [text, changed] : cases) {
        EXPECT_EQ(DispatchTimes::SetAllDispatchTimes(text, "7"), changed);
    }
    EXPECT_EQ(log.Take().find("30 original event dispatch time payload"), 0u);
}

}  // namespace
}  // namespace grindle
