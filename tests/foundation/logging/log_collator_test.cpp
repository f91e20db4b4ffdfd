/*
 * Compares the collated report with its full text. Errors, warnings and the timeline of a channel
 * come first, newest at the top, followed by the whole log, oldest at the top.
 */
#include "foundation/logging/log_collator.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <vector>

namespace grindle {
namespace {

using std::chrono::seconds;

TEST(LogCollator, PutsWhatMattersFirstAndOnce) {
    // "lost" is an error twice, at seconds 1 and 4, and the error section shows only the newer,
    // with its trace. Fatal lines are listed among the errors. The trace of a warning is left out.
    // The Comms timeline also takes in the UI line, but none from world.
    const std::vector<ConsoleLog> logs = {
        {UtcTime(seconds(0)), ConsoleLevel::Info, "Comms", "connected", ""},
        {UtcTime(seconds(1)), ConsoleLevel::Error, "world", "lost", "old trace"},
        {UtcTime(seconds(2)), ConsoleLevel::Warn, "Comms", "slow", "trace"},
        {UtcTime(seconds(3)), ConsoleLevel::Fatal, "world", "gone", ""},
        {UtcTime(seconds(4)), ConsoleLevel::Error, "UI", "lost", "trace"},
    };
    EXPECT_EQ(LogCollator::Collate("Help", logs, "Comms"),
              "Help\n\n\n"
              "ERRORS: \n"
              "<b>12:00:04.000</b> lost\n"
              "trace\n"
              "<b>12:00:03.000</b> gone\n"
              "\n\n\n"
              "WARNINGS: \n"
              "<b>12:00:02.000</b> slow\n"
              "\n\n\n"
              "COMMS TIMELINE: \n"
              "<b>12:00:04.000</b> lost\n"
              "<b>12:00:02.000</b> slow\n"
              "<b>12:00:00.000</b> connected\n"
              "\n\n\n"
              "FULL LOG:\n\n"
              "<b>12:00:00.000</b> - Comms Info connected\n"
              "<b>12:00:01.000</b> - world Error lost\n"
              "<b>12:00:02.000</b> - Comms Warn slow\n"
              "<b>12:00:03.000</b> - world Fatal gone\n"
              "<b>12:00:04.000</b> - UI Error lost\n");
    // Without logs the empty sections vanish with their headings, and only that of the full log
    // remains.
    EXPECT_EQ(LogCollator::Collate("", {}, "Comms"), "\n\n\nFULL LOG:\n\n");
}

TEST(LogCollator, GivesTheCollectorTheNewestLines) {
    std::vector<ConsoleLog> logs(250);
    for (size_t i = 0; i < logs.size(); ++i) logs[i].message = std::to_string(i);
    const std::string cut = LogCollator::GetFullLog(logs, "Comms", true);
    // The heading accounts for two line breaks. Of the 250 messages the newest 199 are kept, 51 to
    // 249.
    EXPECT_EQ(std::ranges::count(cut, '\n'), 2 + 199);
    EXPECT_TRUE(cut.ends_with(" 249\n"));
    EXPECT_EQ(std::ranges::count(LogCollator::GetFullLog(logs, "Comms", false), '\n'), 2 + 250);
}

}  // namespace
}  // namespace grindle
