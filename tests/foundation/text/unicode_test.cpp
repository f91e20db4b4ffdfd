/*
 * Checks the change between UTF-8 and UTF-16, the reading of broken text and the cutting at a
 * number of UTF-16 units.
 */
#include "foundation/text/unicode.h"

#include <gtest/gtest.h>

namespace grindle {
namespace {

TEST(Unicode, GoesToUnitsAndBack) {
    const std::string text = "a\u00e9\u20ac\U0001F600\U0010FFFF";
    const std::u16string units = u"a\u00e9\u20ac\U0001F600\U0010FFFF";
    EXPECT_EQ(ToUtf16(text), units);
    EXPECT_EQ(ToUtf8(units), text);
}

TEST(Unicode, BrokenTextReadsAsReplacementCharacters) {
    // A broken sequence gives one replacement character, not one for each byte, and the z after it
    // survives.
    const struct {
        std::string_view text;
        std::u32string expected;
    } cases[] = {
        {"a\x80z", U"a\xFFFDz"},            // nothing to continue
        {"\xE2\x82", U"\xFFFD"},            // ends too early
        {"\xE2\x82z", U"\xFFFDz"},          //
        {"\xC0\xAFz", U"\xFFFDz"},          // "/" in two bytes
        {"\xED\xA0\x80z", U"\xFFFDz"},      // half a pair
        {"\xF4\x90\x80\x80z", U"\xFFFDz"},  // past the last character
    };
    // Copied, because NextCharacter takes what it has read off the front of the text.
    for (auto [text, expected] : cases) {
        std::u32string read;
        while (!text.empty()) read += NextCharacter(text);
        EXPECT_EQ(read, expected);
    }
    EXPECT_EQ(ValidUtf8("\u20ac\xE2\x82z"), "\u20ac\uFFFDz");
    const char16_t halves[] = {0xD83D, u'a', 0xDE00, 0xD83D};
    EXPECT_EQ(ToUtf8({halves, 4}), "\uFFFDa\uFFFD\uFFFD");
}

TEST(Unicode, CutsBetweenCharacters) {
    const std::string_view text = "\u20ac\U0001F600b";
    // The index is the number of units allowed. The emoji needs two, so with 2 units only the euro
    // sign fits, and with 3 both do.
    const std::string_view expected[] = {"", "\u20ac", "\u20ac", "\u20ac\U0001F600", text, text};
    for (size_t units = 0; units < std::size(expected); ++units) {
        EXPECT_EQ(FirstUnits(text, units), expected[units]) << units;
    }
}

}  // namespace
}  // namespace grindle
