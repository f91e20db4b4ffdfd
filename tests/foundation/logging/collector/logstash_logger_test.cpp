/*
 * Tests the logger that decides what goes to the collector, with an Outbox in place of the real
 * sender. A logged message passes the level filter and the thinning of repeats, gains its fields
 * and the lines before it, and ends in Send, where the Outbox stores it. Make has to run first,
 * since logger is empty until then.
 */
#include "foundation/logging/collector/logstash_logger.h"

#include <gtest/gtest.h>

namespace grindle {
namespace {

// A sender that keeps the records instead of sending them.
struct Outbox : ILogstashSender {
    struct Sent {
        std::string message;
        LogFields fields;
    };
    void Send(std::string_view message, const LogFields& fields) override {
        sent.push_back({std::string(message), fields});
        // The callback is cleared before it runs, so the Send it causes does not call it again.
        if (onSend) std::exchange(onSend, nullptr)();
    }
    std::vector<Sent> sent;
    std::function<void()> onSend;
};

struct LogstashLoggerTest : testing::Test {
    void Make(const LogstashLoggerSettings& settings) {
        auto made = std::make_unique<Outbox>();
        // The logger takes ownership of the outbox, so this pointer is good only as long as that
        // logger.
        outbox = made.get();
        logger.emplace(settings, std::move(made));
    }
    void Log(LogLevel level, std::vector<LogValue> values, std::optional<int> code = {}) {
        logger->Log({level, "world", code, values});
    }
    std::string Field(size_t record, const char* name) const {
        const LogFields& fields = outbox->sent.at(record).fields;
        const auto found = fields.find(name);
        return found == fields.end() ? "-" : found->second.ToString();
    }

    std::optional<LogstashLogger> logger;
    Outbox* outbox = nullptr;
};

TEST_F(LogstashLoggerTest, SendsRepeatedErrorsMoreAndMoreRarely) {
    Make({});
    for (int i = 0; i < 1000; ++i) {
        Log(LogLevel::Error, {"Lost", 3}, 7);
        Log(LogLevel::Warn, {"below the level"});
    }
    // Of 1000 equal errors the 1st, 10th, 100th and 1000th go out. The warnings in between are
    // below the default level and do not interrupt the count.
    ASSERT_EQ(outbox->sent.size(), 4u);
    EXPECT_EQ(outbox->sent[0].message, "Lost 3");
    EXPECT_EQ(Field(0, "level") + Field(0, "channel") + Field(0, "errorCode"), "Errorworld7");
    const char* repetitions[] = {"-", "10", "100", "1000"};
    for (size_t i = 0; i < 4; ++i) EXPECT_EQ(Field(i, "repetitions"), repetitions[i]);

    Log(LogLevel::Error, {"Lost", 3}, 8);
    // The error with code 8 came between, so this one starts a new count and goes out at once,
    // without repetitions.
    Log(LogLevel::Error, {"Lost", 3}, 7);
    ASSERT_EQ(outbox->sent.size(), 6u) << "another code is another message";
    EXPECT_EQ(Field(5, "repetitions"), "-");
}

TEST_F(LogstashLoggerTest, MayBeLoggedToWhileItSends) {
    Make({.MinErrorLevel = LogLevel::Debug, .LogHistoryLength = 5});
    // Logs from inside Send, which would hang if the logger held a plain lock while sending.
    outbox->onSend = [&] { Log(LogLevel::Info, {"Starting"}); };
    Log(LogLevel::Error, {"Lost"}, 7);
    EXPECT_EQ(outbox->sent.size(), 2u);
}

TEST_F(LogstashLoggerTest, RecordsCarryTheLinesBeforeThem) {
    Make({.LogHistoryLength = 2});
    for (const char* text : {"one", "two", "three"}) Log(LogLevel::Debug, {text});
    // Debug lines are not sent but are remembered. With a length of 2, "one" has dropped out, and
    // "four" is not listed among its own predecessors.
    Log(LogLevel::Error, {"four"}, 1);
    const std::string lines = Field(0, "previousLogMessages");
    const size_t time = lines.find("\tDebug\tworld\ttwo\n");
    ASSERT_EQ(time, std::string("2024-03-05T14:03:07.2500000Z").size());
    EXPECT_EQ(lines.substr(lines.find('\n') + 1 + time), "\tDebug\tworld\tthree\n");
}

TEST_F(LogstashLoggerTest, ValuesBehindNamesBecomeFields) {
    Make({.AutoExtractExtraParameters = true});
    const std::string madeAtRunTime = "c=";
    // A literal ending in "=" names the value after it. No field comes from "c=", which is built
    // at run time, from "a=b", or from "end=", which has no value behind it. "level=" does not
    // replace the standard field.
    Log(LogLevel::Error,
        {"Lost count=", 17, "b=", "text", madeAtRunTime, 2, "level=", 3, "a=b", 4, "end="}, 1);
    EXPECT_EQ(outbox->sent[0].fields.at("count"), LogValue(17));
    EXPECT_EQ(Field(0, "b") + Field(0, "c") + Field(0, "level") + Field(0, "end"), "text-Error-");
}

TEST_F(LogstashLoggerTest, ReportsAlwaysGoOutWithTheStandardFields) {
    Make({.ExtraFieldsPopulator = [](LogFields& fields) { fields["game"] = "Grindle"; }});
    // The logger's own clientDate wins over the one passed in, while a field it does not set, such
    // as screen, is kept.
    logger->SendWithStandardFields("Report", {{"clientDate", "old"}, {"screen", "shop"}}, -5);
    EXPECT_EQ(Field(0, "game") + Field(0, "screen") + Field(0, "errorCode"), "Grindleshop-5");
    EXPECT_EQ(Field(0, "clientDate").size(),
              std::string("2024-03-05T14:03:07.2500000+01:00").size());
    EXPECT_EQ(Field(0, "clientUtcDate").back(), 'Z');
}

}  // namespace
}  // namespace grindle
