#include "main/options.h"

#include <gtest/gtest.h>

#include <vector>

#include "devtools/checks/screenshot_aspects.h"
#include "foundation/core/errors.h"

namespace grindle {
namespace {

using Words = std::vector<const char*>;

TEST(Options, AreRead) {
    const Options options = ParseOptions(Words{"--sample", "--screenshot", "a b.png", "--after",
                                               "2.5", "--headless", "--seed", "7"});
    EXPECT_TRUE(options.sample);
    EXPECT_EQ(options.screenshot, "a b.png");
    EXPECT_EQ(options.after, 2.5);
    EXPECT_EQ(options.seed, 7u);
    EXPECT_FALSE(options.list);
    EXPECT_FALSE(options.level);
}

TEST(Options, PicturesHaveTheFormOfAScreen) {
    EXPECT_EQ(Options().PictureSize(), glm::ivec2(1280, 720));
    EXPECT_EQ(Options{.aspect = "3:4"}.PictureSize(), glm::ivec2(720, 960));
    EXPECT_THROW(Options{.aspect = "1:1"}.PictureSize(), UsageError);
    for (const ScreenshotAspect& aspect : ScreenshotAspects()) {
        EXPECT_TRUE(FindScreenshotAspect(aspect.Inverted().Name())) << aspect.Name();
    }
}

TEST(Options, MistakesAreExplained) {
    const struct {
        Words words;
        const char* message;
    } cases[] = {
        {{"--smaple"}, "There is no option --smaple; --help lists them all."},
        {{"--level"}, "--level needs a value: ID."},
        {{"--after", "2"}, "--after only works together with --screenshot."},
        {{"--headless", "--seed", "x7"}, "--seed takes a number, not x7."},
        {{"--headless", "--seed", "-7"}, "--seed takes a number, not -7."},
        {{"--screenshot", "a", "--after", "nan"}, "--after takes a number, not nan."},
    };
    for (const auto& test : cases) {
        try {
            ParseOptions(test.words);
            ADD_FAILURE() << "accepted: " << test.message;
        } catch (const ArgumentError& error) {
            EXPECT_STREQ(error.what(), test.message);
        }
    }
}

}  // namespace
}  // namespace grindle
