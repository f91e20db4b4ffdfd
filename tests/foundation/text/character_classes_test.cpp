/*
 * Checks the filters that make text fit for names and single lines, beyond ASCII too.
 */
#include "foundation/text/character_classes.h"

#include <gtest/gtest.h>

namespace grindle {
namespace {

TEST(CharacterClasses, NamesKeepLettersDigitsAndBlanks) {
    // Tabs, combining accents, broken bytes and whatever lies above U+FFFF are dropped, even
    // letters.
    const std::pair<std::string_view, std::string_view> known[] = {
        {"Zo\u00EB_99 !\U0001F600", "Zo\u00EB99 "},
        {"\u5C0F\u3000\u660E-\u0663", "\u5C0F\u3000\u660E\u0663"},
        {"a\tb\u0301\xFF", "ab"},
        {"\U00020BB7", ""},
    };
    for (const auto& [text, name] : known) EXPECT_EQ(RemoveSymbols(text), name);
}

TEST(CharacterClasses, LineEndsBecomeABlank) {
    EXPECT_EQ(OneLine("a\r\nb\n\n\nc d", 50), "a b c d");
    // The limit counts the result: 190 line ends are one blank, which leaves room for two letters.
    EXPECT_EQ(OneLine(std::string(190, '\n') + "end", 3), " en");
    EXPECT_EQ(OneLine("\u00EB\u2028\u00EB", 2), "\u00EB ");
}

TEST(CharacterClasses, TrimKnowsEveryKindOfBlank) {
    EXPECT_EQ(Trim(" \t\u3000a b\u00A0\n"), "a b");
    EXPECT_EQ(Trim(" \n "), "");
    EXPECT_EQ(Trim(""), "");
}

}  // namespace
}  // namespace grindle
