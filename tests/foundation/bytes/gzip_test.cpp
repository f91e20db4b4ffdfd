/*
 * Compresses content and unpacks it again, whole, cut short, damaged or far too large. The second
 * argument of Gunzip caps the size of the result.
 */
#include "foundation/bytes/gzip.h"

#include <gtest/gtest.h>

#include "foundation/core/errors.h"

namespace grindle {
namespace {

std::vector<uint8_t> SomeContent() {
    std::vector<uint8_t> content;
    // The square stays below 2^32 for all 50,000 values, so it does not wrap.
    for (unsigned i = 0; i < 50'000; ++i) content.push_back(static_cast<uint8_t>(i * i >> 7));
    return content;
}

TEST(Gzip, GivesBackWhatWasCompressed) {
    for (const std::vector<uint8_t>& content : {SomeContent(), {}, {7}}) {
        // A cap of exactly the size is enough, even 0 for empty content.
        EXPECT_EQ(Gunzip(Gzip(content), content.size()), content);
    }
}

TEST(Gzip, NeverTakesAPartForTheWhole) {
    const std::vector<uint8_t> whole = Gzip(SomeContent());
    // Every cut through the first 20 bytes, then samples.
    for (size_t size = 0; size < whole.size(); size += size < 20 ? 1 : 97) {
        EXPECT_THROW(Gunzip(std::span(whole).first(size), 1 << 20), Error) << size;
    }
    // The checksum and the length at the end count, too.
    for (const size_t fromEnd : {1, 8}) {
        EXPECT_THROW(Gunzip(std::span(whole).first(whole.size() - fromEnd), 1 << 20), Error);
        std::vector<uint8_t> damaged = whole;
        damaged[whole.size() - fromEnd] ^= 1;
        EXPECT_THROW(Gunzip(damaged, 1 << 20), Error);
    }
}

TEST(Gzip, ABombEndsAtItsCap) {
    const std::vector<uint8_t> bomb = Gzip(std::vector<uint8_t>(50 << 20));
    EXPECT_LT(bomb.size(), 100'000U);
    EXPECT_THROW(Gunzip(bomb, 1 << 20), Error);
}

}  // namespace
}  // namespace grindle
