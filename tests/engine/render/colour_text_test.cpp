/*
 * Checks reading and writing of colours as hexadecimal text.
 */
#include "engine/render/colour_text.h"

#include <gtest/gtest.h>

namespace grindle {
namespace {

TEST(ColourText, ReadsWhatDesignersWrite) {
    // Eight digits begin with alpha: 80 is 128 of 255. Unreadable text gives FF00FF here, but
    // zeros from GetColor32FromHexString.
    const std::pair<std::string_view, Colour> known[] = {
        {"ff8800", Colour::Hex(0xFF8800)},
        {" 80FF0000 ", Colour::Hex(0xFF0000, 128 / 255.0f)},
        {" ", {0, 0, 0, 0}},
        {"#FF0000", Colour::Hex(0xFF00FF)},
        {"123456789", Colour::Hex(0xFF00FF)},
    };
    for (const auto& [text, colour] : known) EXPECT_EQ(GetColorFromHexString(text), colour) << text;
    EXPECT_EQ(GetColor32FromHexString("80FF0000"), GetColorFromHexString("80FF0000"));
    EXPECT_EQ(GetColor32FromHexString("#FF0000"), Colour(0, 0, 0, 0));
    // Half of 255 is 127.5 and is cut to 7F; alpha is left out.
    EXPECT_EQ(GetHexFromColor({1, 0.5f, 0, 0.3f}), "FF7F00");
}

}  // namespace
}  // namespace grindle
