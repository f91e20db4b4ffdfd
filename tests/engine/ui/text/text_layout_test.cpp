/*
 * Checks how text with markup becomes plain text, colours and lines. Colours are read from the
 * vertices a layout draws into a batch, line counts and sizes from the layout itself. Expected
 * widths come from the test font, so they hold whatever its letters measure.
 */
#include "engine/ui/text/text_layout.h"

#include <gtest/gtest.h>

#include "engine/support/test_font.h"

namespace grindle {
namespace {

// Where the lines of a laid-out text begin and end, by what the batch was given.
std::string Drawn(const TextLayout& layout, float width) {
    // One atlas serves all calls, while each call draws into a new batch and so sees its own
    // vertices alone.
    static SpriteAtlas atlas(TestFont());
    SpriteBatch batch(atlas);
    layout.Draw(batch, {0, 0}, width);
    std::string colours;
    const auto& vertices = batch.Vertices();
    // Each visible character has four vertices, and the first stands for all of them. Spaces and
    // line breaks add none.
    for (size_t i = 0; i < vertices.size(); i += 4) {
        const Colour32 fill = vertices[i].fill;
        // Green is tested first because white has much blue, too. Whatever has neither above 200
        // counts as 'r', even the half transparent blue of the third case.
        colours += fill.g > 200 ? 'w' : fill.b > 200 ? 'b' : 'r';
    }
    return colours;
}

TEST(TextLayout, ReadsMarkupAndLeavesOtherBrackets) {
    // Closing a colour returns to the one around it, hence "wrbrw". A surplus closing tag of a
    // known kind vanishes, but unknown tags and those with unusable values stay as text.
    const struct {
        const char* text;
        const char* plain;
        const char* colours;  // of the visible characters: white, red, blue
    } cases[] = {
        {"plain", "plain", "wwwww"},
        {"a<color=red>b<color=#0000FF>c</color>d</color>e", "abcde", "wrbrw"},
        {"<color=#0000FF80>x</color>", "x", "r"},
        {"<b>a</b></b>c", "ac", "ww"},
        {"1<2>3<huh><color=odd><size=-1>", "1<2>3<huh><color=odd><size=-1>",
         "wwwwwwwwwwwwwwwwwwwwwwwwwwwwww"},
        {"<i", "<i", "ww"},
        {"1:\t2\r\n3", "1: 2\n3", "wwww"},  // no font has letters for these
    };
    for (const auto& test : cases) {
        TextLayout layout;
        layout.Set(test.text, TestFont(), {.style = {.size = 10}});
        EXPECT_EQ(layout.Plain(), test.plain);
        EXPECT_EQ(Drawn(layout, 0), test.colours) << test.text;
    }
    TextLayout name;
    // Escaped, the "</b>" within the name neither ends the bold around it nor gets lost.
    name.Set("<b>" + EscapeMarkup("<i></b><<3") + "</b>", TestFont(), {.style = {.size = 10}});
    EXPECT_EQ(name.Plain(), "<i></b><<3") << "as its player wrote it";
    TextLayout plain;
    plain.Set("<b>x</b>", TestFont(), {.markup = false});
    EXPECT_EQ(plain.Plain(), "<b>x</b>");
}

TEST(TextLayout, BreaksLinesBetweenWords) {
    const float em = TestFont().Width("mmm mmm");
    // A width of 0 means no limit. Spaces at the end of a line do not break it but count in its
    // width, and a word that is too long is split, with at least one character to a line.
    // "m\n\nm\n" has four lines, the empty last one included.
    const struct {
        const char* text;
        float width;
        size_t lines;
        float longest;
    } cases[] = {
        {"mmm mmm", 0, 1, em},
        {"mmm mmm", em + 0.01f, 1, em},
        {"mmm mmm", em - 0.1f, 2, TestFont().Width("mmm")},
        {"mmm mmm mmm", em + 0.1f, 2, em},
        {"mmm  ", TestFont().Width("mmm") + 0.01f, 1, TestFont().Width("mmm  ")},
        {"mmmmmm", TestFont().Width("mm") + 0.01f, 3, TestFont().Width("mm")},
        {"m\n\nm\n", 0, 4, TestFont().Width("m")},
        {"mm", 0.01f, 2, TestFont().Width("m")},
        {"", 5, 1, 0},
        {"<size=3>m</size> m", 0, 1, 3 * TestFont().Width("m") + TestFont().Width(" m")},
        {"<size=300%>m</size> m", 0, 1, 3 * TestFont().Width("m") + TestFont().Width(" m")},
    };
    TextLayout layout;
    // The same layout takes every text, so anything Set left over from the one before would show.
    for (const auto& test : cases) {
        layout.Set(test.text, TestFont(), {.style = {.size = 1}}, test.width);
        EXPECT_EQ(layout.Lines(), test.lines) << test.text;
        EXPECT_NEAR(layout.Size().x, test.longest, 0.001f) << test.text;
        // Larger letters make their line higher than the plain line height.
        if (test.text[0] == '<') continue;
        EXPECT_NEAR(layout.Size().y, test.lines * TestFont().LineHeight(), 0.001f) << test.text;
    }
}

// Keys are named by what stands on them, if it can be shown.
TEST(Font, KnowsWhatItCannotWrite) {
    EXPECT_TRUE(TestFont().CanWrite("W\u00c4"));
    // One letter that the font lacks is enough, although it can write the W.
    EXPECT_FALSE(TestFont().CanWrite("W\u0635"));
}

}  // namespace
}  // namespace grindle
