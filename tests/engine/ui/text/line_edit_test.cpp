/*
 * Drives one text field through a chain of edits and compares its text, caret and selection after
 * each. The steps share a single LineEdit, so each starts from the state the one before it left,
 * and their order matters.
 */
#include "engine/ui/text/line_edit.h"

#include <gtest/gtest.h>

#include <functional>

namespace grindle {
namespace {

// The line as text, with "|" for the caret and brackets around what is selected.
std::string Describe(const LineEdit& line) {
    std::string text = line.Text();
    const size_t begin = line.SelectionBegin();
    const size_t end = line.SelectionEnd();
    if (begin == end) return text.insert(begin, "|");
    // The end goes in first, because a mark at the beginning would shift the offset of the end.
    return text.insert(end, line.Caret() == end ? "|]" : "]")
        .insert(begin, line.Caret() == begin ? "[|" : "[");
}

TEST(LineEditTest, DoesWhatOneExpectsOfATextField) {
    LineEdit line;
    // Counts characters, not bytes: "Zoë and tfox" is full at 12 characters, though it has 13
    // bytes.
    line.longest = 12;
    line.Insert("Zoé the fox");
    // Pasting into the six characters of "Zoëfox" leaves room for six more. The line break and the
    // tab each become one space, and " and t" is what fits. With all selected, the full line takes
    // new text again, as what is replaced makes room. The byte FF is not valid UTF-8 and becomes
    // U+FFFD.
    const struct {
        const char* what;
        std::function<void()> edit;
        const char* now;
    } kSteps[] = {
        {"to the left", [&] { line.Step(-1, false, false); }, "Zoé the fo|x"},
        {"a word to the left", [&] { line.Step(-1, true, false); }, "Zoé the |fox"},
        {"two with shift", [&] { line.Step(-1, true, true), line.Step(-1, true, true); },
         "[|Zoé the ]fox"},
        {"the end of that", [&] { line.Step(1, false, false); }, "Zoé the |fox"},
        {"erases a word", [&] { line.Erase(-1, true); }, "Zoé |fox"},
        {"over a character of two bytes",
         [&] { line.Step(-1, false, false), line.Step(-1, false, true); }, "Zo[|é] fox"},
        {"typed over it", [&] { line.Insert("ë"); }, "Zoë| fox"},
        {"erases what follows", [&] { line.Erase(1, false); }, "Zoë|fox"},
        {"what is pasted is cut, not what was there", [&] { line.Insert("\r\nand\tthe\n"); },
         "Zoë and t|fox"},
        {"nothing fits any more", [&] { line.Insert("x"); }, "Zoë and t|fox"},
        {"all", [&] { line.SelectAll(); }, "[Zoë and tfox|]"},
        {"in place of all", [&] { line.Insert("\xFF!"); }, "\xEF\xBF\xBD!|"},
        {"at the end", [&] { line.Erase(1, true); }, "\xEF\xBF\xBD!|"},
        {"erases all", [&] { line.Erase(-1, true); }, "|"},
        {"there is nothing", [&] { line.Erase(-1, false), line.Step(-1, true, true); }, "|"}};
    for (const auto& [what, edit, now] : kSteps) {
        edit();
        EXPECT_EQ(Describe(line), now) << what;
    }
}

}  // namespace
}  // namespace grindle
