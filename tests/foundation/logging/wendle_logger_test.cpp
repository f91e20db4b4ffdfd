#include "foundation/logging/wendle_logger.h"

#include <gtest/gtest.h>

#include "support/captured_log.h"

namespace grindle {
namespace {

TEST(WendleLogger, KeepsTheLatestLinesForWhoReadsThemLater) {
    const auto store = std::make_shared<WendleLogger>();
    Logger::Init({store});
    for (int i = 0; i < 600; ++i) Logger::Log(i);
    Logger::WarnCh("world", "slow", 3);
    Logger::Error(7, "lost");
    Logger::Init({CapturedLog::Usual});

    const std::vector<ConsoleLog> logs = store->GetLogs();
    ASSERT_EQ(logs.size(), 500u);
    EXPECT_EQ(logs[0].message, "102");
    EXPECT_EQ(logs[0].channel, " - ");
    EXPECT_EQ(logs[498].message, "slow 3");
    EXPECT_EQ(logs[498].channel, "world");
    EXPECT_EQ(logs[498].level, ConsoleLevel::Warn);
    EXPECT_EQ(logs[498].stackTrace, "");
    EXPECT_EQ(logs[499].level, ConsoleLevel::Error);
    EXPECT_NE(logs[499].stackTrace, "");
}

}  // namespace
}  // namespace grindle
