#include "foundation/time/server_time.h"

#include <gtest/gtest.h>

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
