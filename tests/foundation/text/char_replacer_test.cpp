/*
 * Checks how bound keys are filled into a template, with each kind of delimiter, and how the
 * shared replacer guards against being filled without end. Values are bound as text, numbers or
 * durations, and WriteReplaced puts them in place of their keys.
 */
#include "foundation/text/char_replacer.h"

#include <gtest/gtest.h>

#include "foundation/core/errors.h"

namespace grindle {
namespace {

TEST(CharReplacer, ReplacesTheInnermostBoundKeys) {
    CharReplacer replacer;
    replacer.Bind("key1", "HELLO").Bind("long", std::string("A LONG VALUE")).Bind("k", 1);
    // Binding k again replaces its 1, so [k] gives 1,234. The empty key is a key too and fills [].
    replacer.Bind("k", 1234).Bind("half", 0.5f, 1).Bind("own", "[k]").Bind("", "none");
    replacer.Bind("left", std::chrono::minutes(125)).Bind("late", std::chrono::hours(-1), "over");
    const std::pair<std::string_view, std::string_view> known[] = {
        {"Hey, [key1] [long][k]\n[yolo] for sure", "Hey, HELLO A LONG VALUE1,234\n[yolo] for sure"},
        {"[a [k] b]", "[a 1,234 b]"},
        {"] ] [half]", "] ] 0.5"},
        {"[[k", "[[k"},
        {"[K] (k) []", "[K] (k) none"},
        {"[left], [late]", "2h 5m, over"},
        {"[own]", "[k]"},  // a value is text, not another template
        {"", ""},
    };
    for (const auto& [text, filled] : known) {
        CharArray target;
        EXPECT_EQ(WriteReplaced(target, text, replacer).View(), filled);
    }
    CharArray target;
    EXPECT_EQ(WriteReplaced(target, "<k> [k]", replacer, DelimiterType::AngleBracket).View(),
              "1,234 [k]");
    target.Clear();
    // The {b} that comes from a is not filled again, only the one in the template is.
    EXPECT_EQ(WriteReplaced(target, "{a}{b}", Replacements{{"a", "{b}"}, {"b", "x"}},
                            DelimiterType::CurlyBracket)
                  .View(),
              "{b}x");
}

TEST(CharReplacer, NoticesThatNobodyClearsIt) {
    CharReplacer& replacer = CharReplacer::CleanShared();
    for (int i = 0; i < 51; ++i) replacer.Bind("k", i);
    // Binds are counted even for the same key: 51 pass, and the next one throws and leaves the old
    // value.
    EXPECT_THROW(replacer.Bind("k", 51), Error);
    EXPECT_EQ(replacer.Find("k"), "50");
    EXPECT_EQ(CharReplacer::CleanShared().Find("k"), std::nullopt);
}

}  // namespace
}  // namespace grindle
