/*
 * Pins how lists and ranges are read from loosely written text.
 */
#include "foundation/text/parsing.h"

#include <gtest/gtest.h>

namespace grindle {
namespace {

TEST(Parsing, SplitsAtCommas) {
    using Parts = std::vector<std::string>;
    EXPECT_EQ(SplitByComma(" a , b,,c "), (Parts{"a", "b", "", "c"}));
    // Blanks alone make one empty part, but an empty text makes none.
    EXPECT_EQ(SplitByComma("  "), Parts{""});
    EXPECT_EQ(SplitByComma(""), Parts{});
}

TEST(Parsing, ReadsRanges) {
    // The numbers touching the dash count, so 1.2.5 gives 2.5. If either is missing, both are 0.
    const std::pair<std::string_view, std::pair<float, float>> known[] = {
        {"1.5 - 3", {1.5f, 3}}, {"from 1.2.5-.5x", {2.5f, 0.5f}},
        {"-3", {0, 0}},         {"3 -", {0, 0}},
        {"1 - .", {0, 0}},      {"", {0, 0}}};
    for (const auto& [text, range] : known) EXPECT_EQ(GetFloatRangeFromString(text), range) << text;
}

}  // namespace
}  // namespace grindle
