/*
 * Checks the bit helpers at their edges: wrapped indexes, the sign bit and an empty mask.
 */
#include "foundation/utils/bit_mask.h"

#include <gtest/gtest.h>

#include <climits>

namespace grindle {
namespace {

TEST(BitMask, HoldsUpTo32Members) {
    EXPECT_EQ(BitMaskUtils::GetMask(0, 33), 3);
    EXPECT_EQ(BitMaskUtils::GetMask(31), INT_MIN);
    // 34 wraps to bit 2, which 5 (binary 101) has.
    EXPECT_TRUE(BitMaskUtils::Contains(5, 34));
    EXPECT_FALSE(BitMaskUtils::Contains(5, 1));
    EXPECT_EQ(BitMaskUtils::FindFirstBitIndex(12), 2);
    EXPECT_EQ(BitMaskUtils::FindFirstBitIndex(INT_MIN), 31);
    EXPECT_EQ(BitMaskUtils::FindFirstBitIndex(0), -1);
}

}  // namespace
}  // namespace grindle
