#include "foundation/logging/logger.h"

#include <gtest/gtest.h>

namespace grindle {
namespace {

TEST(Logger, JoinsWhatItIsGiven) {
    const LogValue values[] = {"a", nullptr, 3, -0.5, true, std::string("b")};
    EXPECT_EQ(Logger::GetStringOf(values), "a  3 -0.5 True b");
    EXPECT_EQ(Logger::GetStringOf({}), "");
}

TEST(Logger, NumbersFailuresByTheirText) {
    EXPECT_EQ(Logger::CreateErrorHash({}), 900000000);
    EXPECT_EQ(Logger::CreateErrorHash("abc"), 900096354);
    EXPECT_EQ(Logger::CreateErrorHash("abcdefghij"), 900017659);
    EXPECT_EQ(Logger::CreateErrorHash("abcdefghijk"), 965989158);
}

}  // namespace
}  // namespace grindle
