/*
 * Gives PatchJson a text, the JSON of the data before a change and the JSON after it, and compares
 * the returned text character by character. The difference between the two JSON values decides
 * what is edited, while the text supplies spacing, order and remarks. The first test is about
 * which remarks go when elements go, the second about keeping everything else, including entries
 * that neither JSON value knows.
 */
#include "devtools/leveleditor/json_patch.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "config/root/game_config.h"
#include "devtools/leveleditor/level_scene_source.h"
#include "foundation/files/write_file_safely.h"
#include "support/temporary_folder.h"

namespace grindle {
namespace {

// Remarks on the line of an element, and in the lines above it, are about that one.
TEST(JsonPatchTest, RemarksStayWithTheirElement) {
    // Remarks stand here behind an element, on lines above one, in a block over two lines, and
    // after the last element, where they belong to the list. Elements 2 and 3 share a line, so
    // removing one must not take the other along.
    const std::string source = R"([ // all
  {"uid": 1}, // one, and only one
  // Two, who
  // has a friend.
  {"uid": 2}, {"uid": 3}, /* three
  of them */
  {"uid": 4} // four
  // The end.
])";
    // Each case starts from the same four elements. The last element must end up without a comma:
    // 2 loses its own in the third case, while 4 gains one in front of its remark in the fourth.
    const struct {
        const char* now;
        const char* expected;
    } cases[] = {
        {R"([{"uid":1},{"uid":4}])", R"([ // all
  {"uid": 1}, // one, and only one
  {"uid": 4} // four
  // The end.
])"},
        {R"([{"uid":3},{"uid":5},{"uid":6}])", R"([ // all
  {"uid": 3}, /* three
  of them */
  {"uid": 5},
  {"uid": 6}
  // The end.
])"},
        {R"([{"uid":1},{"uid":2}])", R"([ // all
  {"uid": 1}, // one, and only one
  // Two, who
  // has a friend.
  {"uid": 2}
  // The end.
])"},
        {R"([{"uid":4},{"uid":5}])", R"([ // all
  {"uid": 4}, // four
  {"uid": 5}
  // The end.
])"},
    };
    for (const auto& [now, expected] : cases) {
        EXPECT_EQ(PatchJson(source, R"([{"uid":1},{"uid":2},{"uid":3},{"uid":4}])", now), expected);
    }
    // A remark does not swallow what closes the list.
    EXPECT_EQ(PatchJson("[{\"uid\": 1}, // one\n {\"uid\": 2}]", R"([{"uid":1},{"uid":2}])",
                        R"([{"uid":1}])"),
              "[{\"uid\": 1} // one\n]");
    // New members follow the style of the text, so c comes with a space after its colon although
    // the JSON passed in has none.
    EXPECT_EQ(PatchJson(R"({"a": 1, "b": 2})", R"({"a":1,"b":2})", R"({"b":2,"c":3})"),
              R"({"b": 2, "c": 3})");
}

// What is written by hand stays: comments, order and line breaks.
TEST(JsonPatchTest, ChangesOnlyWhatDiffers) {
    // The member zero is left out of this text, although both JSON values carry it. As it does not
    // differ between them, no patch may write it in.
    const std::string source = R"(// Mine.
{
  "b": 1, // why not
  "shapes": [
    {"uid": 3, "x2dp": 5},
    {"uid": 4, "x2dp": 6}, // the last
    {"uid": 5, "x2dp": 7}
  ],
  "ids": [1, 2]
}
)";
    const auto text = [](const char* shapes, const char* ids) {
        return std::string(R"({"b":1,"zero":0,"shapes":[)") + shapes + R"(],"ids":)" + ids + "}";
    };
    const std::string before =
        text(R"({"uid":3,"x2dp":5},{"uid":4,"x2dp":6},{"uid":5,"x2dp":7})", "[1,2]");
    const auto patch = [&](const char* shapes, const char* ids) {
        return PatchJson(source, before, text(shapes, ids));
    };
    // Replaces the first place where part occurs. It must occur in source, because replace throws
    // when find returns npos.
    const auto with = [&](std::string part, const std::string& replacement) {
        std::string changed = source;
        return changed.replace(changed.find(part), part.size(), replacement);
    };
    // Equal values give back the text unchanged, even though zero is not in it.
    EXPECT_EQ(PatchJson(source, before, before), source);
    EXPECT_EQ(patch(R"({"uid":3,"x2dp":5},{"uid":4,"x2dp":60},{"uid":5,"x2dp":7})", "[1,2]"),
              with("6}", "60}"));
    EXPECT_EQ(patch(R"({"uid":4,"x2dp":6},{"uid":5,"x2dp":7})", "[1,2]"),
              with("{\"uid\": 3, \"x2dp\": 5},\n    ", ""));
    // The comma before the removed last element goes, but the remark behind that comma belongs to
    // uid 4 and stays.
    EXPECT_EQ(patch(R"({"uid":3,"x2dp":5},{"uid":4,"x2dp":6})", "[1,2]"),
              with(", // the last\n    {\"uid\": 5, \"x2dp\": 7}", " // the last"));
    // The expected ids come from a second PatchJson call that knows only of ids, so this compares
    // a joint change with two separate ones. It does not pin down how the new id is spaced.
    EXPECT_EQ(
        patch(R"({"uid":3,"x2dp":5},{"uid":4,"x2dp":6},{"uid":5,"x2dp":7},{"uid":9,"x2dp":0})",
              "[1,2,9]"),
        PatchJson(with("\"x2dp\": 7}", "\"x2dp\": 7},\n    {\"uid\": 9, \"x2dp\": 0}"),
                  R"({"ids":[1,2]})", R"({"ids":[1,2,9]})"));
    // Changes that others have made in the file since then stay, too.
    const char* const others = R"("x2dp": 55}, {"uid": 8, "x2dp": 8})";
    // The text has 55 for uid 3 and an extra uid 8, neither of which is in before. The position
    // found in source still fits the changed text because uid 3 stands ahead of the edited 6, and
    // 10 is the length of the replaced part.
    EXPECT_EQ(
        PatchJson(with("\"x2dp\": 5}", others), before,
                  text(R"({"uid":3,"x2dp":5},{"uid":4,"x2dp":60},{"uid":5,"x2dp":7})", "[1,2]")),
        with("6}", "60}").replace(source.find("\"x2dp\": 5}"), 10, others));
    // The text is parsed even when both values are equal, so a broken one throws instead of being
    // returned.
    EXPECT_THROW(PatchJson("{\"a\": ", "{}", "{}"), Error);
}

}  // namespace
}  // namespace grindle
