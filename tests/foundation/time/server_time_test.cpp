#include "foundation/time/server_time.h"

#include <gtest/gtest.h>

#include <optional>

#include "support/captured_log.h"
#include "support/test_clock.h"

namespace grindle {
namespace {

using namespace std::chrono_literals;

TEST(ServerTime, KeepsTheDistanceBetweenDeviceAndService) {
    TestClock clock;
    CapturedLog log;
    ServerTime time(clock);
    const int64_t start = time.GetCurrentTimeLongMs();
    EXPECT_EQ(start, 1'700'000'000'000);

    time.SetCurrentTime(start + 5000);
    EXPECT_EQ(log.Take(),
              "Server time set: 2023-11-14 22:13:25, msOffsetFromLocal: 5000\n"
              "Local time: 2023-11-14 22:13:20, calculated server time: 2023-11-14 22:13:25\n");
    clock.passed += 2s;
    EXPECT_EQ(time.GetCurrentTimeLongMs(), start + 7000);

    time.AddDebugMinutes(40'000);  // more milliseconds than 32 bits hold
    time.AddDebugMinutes(10);
    time.SetCurrentTime(start + 7500);
    EXPECT_EQ(time.GetCurrentTimeLongMs(), start + 7500 + 40'010 * 60'000ll);
    EXPECT_EQ(log.Take(), "");
}

TEST(ServerTime, CountsOnWhateverBecomesOfTheDate) {
    for (const bool isTold : {false, true}) {
        TestClock clock;
        const CapturedLog log;
        ServerTime time(clock);
        clock.passed += 10min;
        if (isTold) time.SetCurrentTime(time.GetCurrentTimeLongMs() + 3'600'000);
        const DateTime start = time.GetCurrentTime();
        for (const Ticks set :
             {Ticks(-2min), Ticks(48h), Ticks(-24h * 365 * 50), Ticks(24h * 365)}) {
            clock.setAhead += set;
            clock.passed += 1min;
            time.FollowDevice();
        }
        EXPECT_EQ(time.GetCurrentTime(), start + 4min);
    }
}

// Each run of the program begins with what the last one has read.
struct RunsOfTheProgram : testing::Test {
    // The device is switched off between two runs, and the date may be set.
    void Away(Ticks passed, Ticks set) {
        const ServerTime::Reading last = time->Read();
        clock.passed += passed;
        clock.bootedAt = clock.passed;
        clock.setAhead += set;
        time.emplace(clock).GoOnFrom(last);
    }
    // What had passed before this run, as it turned out later.
    std::chrono::milliseconds Missed() {
        time->FollowDevice();
        return time->GetCorrections().missed;
    }
    TestClock clock;
    std::optional<ServerTime> time{clock};
    const DateTime start = time->GetCurrentTime();
};

TEST_F(RunsOfTheProgram, GoOnFromEachOther) {
    Away(8h, 0h);
    EXPECT_EQ(time->GetCurrentTime(), start + 8h);
    for (const Ticks back : {Ticks(10min), Ticks(24h), Ticks(24h * 300)}) {
        const DateTime before = time->GetCurrentTime();
        Away(0h, -back);
        EXPECT_EQ(time->GetCurrentTime(), before) << "set back";
        Away(3h, 0h);
        EXPECT_EQ(time->GetCurrentTime(), before + 3h) << "and left so";
        clock.setAhead += back;  // while the program runs
        Away(3h, 0h);
        EXPECT_EQ(time->GetCurrentTime(), before + 6h) << "and set right";
    }
}

TEST_F(RunsOfTheProgram, OneOfThemWithAWrongDateChangesNothing) {
    for (const auto wrong : {-24h, -24h * 365 * 50}) {
        const DateTime before = time->GetCurrentTime();
        Away(0h, wrong);
        clock.passed += 10min;
        EXPECT_EQ(time->GetCurrentTime(), before + 10min);
        Away(1h, -wrong);
        EXPECT_EQ(time->GetCurrentTime(), before + 70min);
        // It had been a little fast before.
        Away(0h, wrong);
        Away(1min, -wrong - 2min);
        EXPECT_EQ(time->GetCurrentTime(), before + 70min);
        clock.setAhead += 2min;
    }
}

TEST_F(RunsOfTheProgram, ADateThatComesLaterTellsHowLongHeWasAway) {
    Away(8h, -24h * 365 * 50);
    clock.passed += 1min;
    EXPECT_EQ(Missed(), 0ms);
    EXPECT_EQ(time->GetCurrentTime(), start + 1min);
    clock.setAhead = 0h;
    EXPECT_EQ(Missed(), 8h);
    EXPECT_EQ(time->GetCurrentTime(), start + 8h + 1min);
    clock.passed += 10min;
    clock.setAhead = 24h;
    EXPECT_EQ(Missed(), 8h);
}

// Without a battery for its clock, a device begins with the date of its last start, or of its
// system, until the network tells it.
TEST_F(RunsOfTheProgram, ADateFromBeforeTheLastRunIsNone) {
    for (int day = 1; day <= 3; ++day) {
        Away(8h, -20h);
        clock.passed += 1min;
        EXPECT_EQ(Missed(), 0ms);
        EXPECT_EQ(time->GetDate(), time->GetCurrentTime());
        clock.setAhead = 0h;
        EXPECT_EQ(Missed(), 8h);
        EXPECT_EQ(time->GetCurrentTime(), start + day * (8h + 10min) - 9min);
        clock.passed += 9min;
        clock.setAhead = 24h;
        EXPECT_EQ(Missed(), 8h);
        clock.setAhead = 0h;
    }
}

// Another system on the device keeps the local time in its clock, or that stands still while the
// device is off.
TEST_F(RunsOfTheProgram, AClockThatIsSetRightSoonAfterTheStartIsNoTimeAway) {
    for (const Ticks wrong :
         {Ticks(-5h), Ticks(2h), Ticks(-30min), Ticks(345min), Ticks(-470min)}) {
        const DateTime before = time->GetCurrentTime();
        Away(8h, wrong);
        clock.passed += 10s;
        time->FollowDevice();
        clock.setAhead = 0h;
        time->FollowDevice();
        EXPECT_EQ(time->GetCurrentTime(), before + 8h + 10s);
        clock.passed += 10min;
        clock.setAhead = wrong;
        time->FollowDevice();
        EXPECT_EQ(time->GetCurrentTime(), before + 8h + 10s + 10min) << "by somebody, later";
        clock.setAhead = 0h;
    }
}

// Whoever has set it for good is not away for less long by that.
TEST_F(RunsOfTheProgram, AClockThatWasSetBackCountsOnFromThere) {
    for (const bool isClosed : {false, true}) {
        const DateTime before = time->GetCurrentTime();
        if (isClosed) Away(0h, -24h);
        if (!isClosed) clock.setAhead -= 24h;
        time->FollowDevice();
        Away(8h, 0h);
        time->FollowDevice();
        EXPECT_EQ(time->GetCurrentTime(), before + 8h);
        Away(30h, 0h);
        EXPECT_EQ(time->GetCurrentTime(), before + 38h);
    }
}

// Without services the date is the device's. Once one has told the time, it goes by that.
TEST_F(RunsOfTheProgram, FollowTheDateOfADeviceThatNobodyCorrects) {
    const CapturedLog log;
    for (const Ticks set : {Ticks(-48h), Ticks(24h * 300)}) {
        clock.setAhead = set;
        clock.passed += 1min;
        EXPECT_EQ(time->GetDate(), time->GetCurrentTime() + set);
    }
    Away(1h, -24h * 300);
    clock.passed += 5min;
    EXPECT_EQ(time->GetDate(), std::chrono::floor<DateTime::duration>(clock.UtcNow()));
    time->SetCurrentTime(DateTimeToUnixMs(start));
    Away(1h, 0h);
    EXPECT_EQ(time->GetDate(), start + 1h);
}

TEST(ServerTime, IgnoresWhatNoCalendarHas) {
    TestClock clock;
    const CapturedLog log;
    ServerTime time(clock);
    const int64_t start = time.GetCurrentTimeLongMs();
    for (const int64_t nonsense : {INT64_MAX, INT64_MIN, int64_t{-1}, int64_t{1} << 48}) {
        time.SetCurrentTime(nonsense);
        EXPECT_EQ(time.GetCurrentTimeLongMs(), start);
    }
}

TEST(DateTime, FitsInto32BitsOfSeconds) {
    EXPECT_EQ(DateTimeToUnixSecs(UnixMsToDateTime(1999)), 1);
    EXPECT_EQ(DateTimeToUnixSecs(UnixMsToDateTime(-1999)), -1);
    EXPECT_EQ(DateTimeToUnixSecs(UnixMsToDateTime(1ll << 50)), INT32_MAX);
}

}  // namespace
}  // namespace grindle
