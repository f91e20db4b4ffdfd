#include "net/match/transport/vexa_sync_ping_tracker.h"

#include <gtest/gtest.h>

#include "support/hex.h"

namespace grindle {
namespace {

using namespace std::chrono_literals;

struct VexaSyncPingTrackerTest : testing::Test, Clock {
    UtcTime UtcNow() const override { return {}; }
    SteadyTime SteadyNow() const override { return now; }
    Ticks SinceBoot() const override { return {}; }

    std::string SentAfter(std::chrono::milliseconds time) {
        now += time;
        std::string sent;
        tracker.SendPingIfRequired([&](auto request) { sent += Text(request); });
        return sent;
    }
    void Receive(std::string_view bytes) { tracker.Thread_TryReadPingResponse(Hex(bytes)); }

    SteadyTime now{1h};
    VexaSyncPingTracker tracker{*this};
};

TEST_F(VexaSyncPingTrackerTest, SendsOnePingAtATimeAndNotTooOften) {
    EXPECT_EQ(SentAfter(10s), "") << "off until it is told how often";
    tracker.pingEveryNMilliseconds = 101;
    EXPECT_EQ(SentAfter(0ms), "60 00");
    EXPECT_EQ(SentAfter(10s), "") << "still waiting for the answer";
    Receive("C2 00 00");
    EXPECT_EQ(tracker.PingMs(), 10'000);
    EXPECT_EQ(SentAfter(499ms), "");
    EXPECT_EQ(SentAfter(1ms), "60 00");

    tracker.Reset();
    EXPECT_EQ(tracker.PingMs(), 0);
    tracker.pingEveryNMilliseconds = 2000;
    EXPECT_EQ(SentAfter(1499ms), "");
    EXPECT_EQ(SentAfter(1ms), "60 00");
}

TEST_F(VexaSyncPingTrackerTest, FindsTheAnswerBetweenOtherMessages) {
    // A payload of 130 bytes, each of which looks like the answer; then the answer itself.
    std::vector<uint8_t> stream = Hex("01 C2 82 01");
    stream.resize(stream.size() + 130, 0xC2);
    const size_t answer = stream.size();
    for (const uint8_t byte : Hex("C2 00 00")) stream.push_back(byte);

    tracker.pingEveryNMilliseconds = 1;
    for (const size_t piece : {size_t{1}, size_t{3}, stream.size()}) {
        tracker.Reset();
        EXPECT_EQ(SentAfter(1s), "60 00");
        now += 5ms;
        for (size_t at = 0; at < stream.size(); at += piece) {
            const size_t size = std::min(piece, stream.size() - at);
            tracker.Thread_TryReadPingResponse(std::span(stream).subspan(at, size));
            EXPECT_EQ(tracker.PingMs(), at + size > answer ? 5 : 0) << at;
        }
    }
}

}  // namespace
}  // namespace grindle
