/*
 * Pins Base64 in both directions, and that malformed text is refused as a whole.
 */
#include "foundation/text/base64.h"

#include <gtest/gtest.h>

namespace grindle {
namespace {

TEST(Base64, GoesThereAndBack) {
    const std::vector<uint8_t> bytes{'l', 'i', 'g', 'h', 't', 0xFF};
    // The index is the number of bytes encoded, so the padding runs through two, one and no signs.
    const char* const texts[] = {"", "bA==", "bGk=", "bGln", "bGlnaA==", "bGlnaHQ=", "bGlnaHT/"};
    for (size_t length = 0; length < std::size(texts); ++length) {
        const std::vector<uint8_t> part(bytes.begin(), bytes.begin() + static_cast<long>(length));
        EXPECT_EQ(ToBase64(part), texts[length]);
        EXPECT_EQ(FromBase64(texts[length]), part);
    }
}

TEST(Base64, OtherTextsGiveNothing) {
    // Wrong lengths, misplaced padding, a foreign sign and a trailing line end.
    for (const char* text : {"bGl", "b===", "====", "bG?n", "bG=n", "bGln\n"}) {
        EXPECT_EQ(FromBase64(text), std::nullopt) << text;
    }
}

}  // namespace
}  // namespace grindle
