/*
 * Pins the UTC and local texts of a time, down to its ticks of 100 ns.
 */
#include "foundation/time/time_form.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>

namespace grindle {
namespace {

TEST(TimeForm, KnowsUtcAndTheWallClock) {
    const UtcTime time(Ticks(17096472720123456));
    EXPECT_EQ(UtcRoundTripText(time), "2024-03-05T14:01:12.0123456Z");
    EXPECT_EQ(UtcText("%I:%M:%S.%L", time), "02:01:12.012");
    EXPECT_EQ(UtcRoundTripText(UtcTime(Ticks(-1))), "1969-12-31T23:59:59.9999999Z");

    const char* zone = std::getenv("TZ");
    // Copied, since setenv may invalidate the text that getenv returned.
    const std::string before = zone ? zone : "";
    // POSIX counts westward, so -5:30 means ahead of UTC.
    setenv("TZ", "XXX-5:30", 1);
    tzset();
    EXPECT_EQ(LocalRoundTripText(time), "2024-03-05T19:31:12.0123456+05:30");
    zone ? setenv("TZ", before.c_str(), 1) : unsetenv("TZ");
    tzset();
}

}  // namespace
}  // namespace grindle
