/*
 * Pins that unreserved characters stay and other bytes become a percent sign with two capital hex
 * digits.
 */
#include "foundation/text/percent_encoding.h"

#include <gtest/gtest.h>

namespace grindle {
namespace {

TEST(PercentEncode, LeavesOnlyWhatMeansNothingInAnAddress) {
    EXPECT_EQ(PercentEncode("A-z_0.~"), "A-z_0.~");
    EXPECT_EQ(PercentEncode("a b&c=d\n\xC3\xA9"), "a%20b%26c%3Dd%0A%C3%A9");
}

}  // namespace
}  // namespace grindle
