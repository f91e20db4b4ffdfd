/*
 * Checks that a log store keeps the newest 500 lines, counts repeats, renders values as markup and
 * loses nothing under concurrent logging. Each test logs through the static Logger, which the
 * fixture points at a fresh store, and then reads the store back. That sink list is shared by the
 * whole program, so the fixture's destructor has to put the usual one back.
 */
#include "foundation/logging/wendle_logger.h"

#include <gtest/gtest.h>

#include <thread>

#include "foundation/logging/logger.h"
#include "foundation/platform/stack_trace.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

class WendleLoggerTest : public testing::Test {
  protected:
    WendleLoggerTest() { Logger::Init({store}); }
    ~WendleLoggerTest() override { Logger::Init({CapturedLog::Usual}); }

    const std::shared_ptr<WendleLogger> store = std::make_shared<WendleLogger>();
};

TEST_F(WendleLoggerTest, KeepsTheLatestLinesForWhoReadsThemLater) {
    for (int i = 0; i < 600; ++i) Logger::Log(i);
    Logger::WarnCh("world", "slow", 3);
    Logger::Error(7, "lost");

    const std::vector<ConsoleLog> logs = store->GetLogs();
    ASSERT_EQ(logs.size(), 500u);
    // 600 numbers and two more lines make 602. Keeping 500 drops the first 102, which are 0 to
    // 101.
    EXPECT_EQ(logs[0].message, "102");
    EXPECT_EQ(logs[0].channel, " - ");
    EXPECT_EQ(logs[498].message, "slow 3");
    EXPECT_EQ(logs[498].channel, "world");
    EXPECT_EQ(logs[498].level, ConsoleLevel::Warn);
    EXPECT_EQ(logs[498].stackTrace, "");
    EXPECT_EQ(logs[499].level, ConsoleLevel::Error);
    EXPECT_NE(logs[499].stackTrace, "");
    EXPECT_EQ(store->Channels(), (std::vector<std::string>{" * ", " - ", "world"}));

    const int64_t before = store->State();
    store->Clear();
    EXPECT_NE(store->State(), before);
    EXPECT_TRUE(store->GetLogs().empty());
    EXPECT_EQ(store->Channels(), (std::vector<std::string>{" * ", " - "}));
}

TEST_F(WendleLoggerTest, CountsWhatIsRepeatedAtOnce) {
    Logger::Info("same");
    const auto first = store->Snapshot();
    Logger::WarnCh("other", "same");
    Logger::Info("same");
    Logger::Info("new");
    Logger::Info("same");

    // The five calls leave three lines. The third and fifth raise the first line's count to 2
    // although other lines came between, while the warning stays apart because its channel and
    // level differ.
    const std::vector<ConsoleLog> logs = store->GetLogs();
    ASSERT_EQ(logs.size(), 3u);
    EXPECT_EQ(logs[0].repeats, 2);
    EXPECT_EQ(logs[2].repeats, 0);
    EXPECT_EQ(first[0]->repeats, 0);  // who has read it already keeps what he got
}

struct Door : Live {
    std::string ToString() const { return "Door <b>"; }
};

TEST_F(WendleLoggerTest, MarksValuesAndRemembersWhatTheyWere) {
    const std::string name = "<color=red>Ann";
    const LogValue values[] = {3, nullptr, std::vector<int>(4), "<b>left</b>", name};
    ConsoleLog all;
    all.SetMessage(values);
    EXPECT_EQ(all.message, Logger::GetStringOf(values));
    // A literal keeps its own tags, but a '<' from a string value or a type name is doubled so
    // that it opens no tag. The null writes nothing, which leaves two spaces in a row.
    EXPECT_EQ(all.Markup(),
              "<i><b>3</b></i>  {<color=#ff8800ff>vector<<int> Count: 4</color>} <b>left</b> "
              "<<color=red>Ann");

    auto door = std::make_unique<Door>();
    Logger::Info("Closed", *door);
    const ConsoleLog log = store->GetLogs().back();
    EXPECT_EQ(log.message, "Closed Door <b>");
    EXPECT_EQ(log.Markup(), "Closed {<color=#ff8800ff>Door <<b></color>}");
    ASSERT_EQ(log.references.size(), 1u);
    EXPECT_EQ(log.references[0].Get(), door.get());

    // The call stack goes into the stack trace and adds nothing to the message.
    Logger::Info("Opened", "again", CallStack());
    EXPECT_EQ(store->GetLogs().back().message, "Opened again");
    EXPECT_FALSE(store->GetLogs().back().stackTrace.empty());
    door.reset();
    // The copied line outlives the door, so its reference must turn empty and not dangle.
    EXPECT_FALSE(log.references[0]);
}

TEST_F(WendleLoggerTest, LosesNothingWhileThreadsLogAndOthersRead) {
    // Four threads write 4 * 100 = 400 different lines, which is below the limit of 500 and gives
    // no repeats. A lost line would keep the reading loop below from ending.
    constexpr int kEach = 100;
    std::vector<std::thread> threads;
    for (int thread = 0; thread < 4; ++thread) {
        threads.emplace_back([thread] {
            for (int i = 0; i < kEach; ++i) Logger::Info("thread", thread, "line", i);
        });
    }
    while (store->Snapshot().size() < 4 * kEach) Logger::GetStringOf({});
    for (std::thread& thread : threads) thread.join();
    EXPECT_EQ(store->GetLogs().size(), 4u * kEach);
}

}  // namespace
}  // namespace grindle
