/*
 * Edits a line of UTF-8 text between two byte places, the caret and the anchor, which are equal
 * when nothing is selected. Insert replaces the selection, and Erase uses it too, after widening
 * an empty selection with Next.
 */
#include "engine/ui/text/line_edit.h"

#include <algorithm>

#include "foundation/text/character_classes.h"
#include "foundation/text/unicode.h"

namespace grindle {
namespace {

// Bytes of the form 10xxxxxx continue a UTF-8 character.
bool IsWithinCharacter(const std::string& text, size_t place) {
    return place < text.size() && (text[place] & 0xC0) == 0x80;
}

}  // namespace

void LineEdit::SetText(std::string_view text) {
    // Measured before the text changes: with the caret at 3 in "abcd", a new text "abcdef" puts it
    // at 5.
    const size_t behind = text_.size() - caret_;
    text_ = longest > 0 ? FirstUnits(text, static_cast<size_t>(longest)) : text;
    caret_ = text_.size() - std::min(behind, text_.size());
    while (IsWithinCharacter(text_, caret_)) ++caret_;
    anchor_ = caret_;
}

std::string_view LineEdit::Selected() const {
    return std::string_view(text_).substr(SelectionBegin(), SelectionEnd() - SelectionBegin());
}

// Only the length is checked, so the caller must pass the start of a character.
void LineEdit::MoveTo(size_t place, bool selects) {
    caret_ = std::min(place, text_.size());
    if (!selects) anchor_ = caret_;
}

void LineEdit::SelectAll() {
    anchor_ = 0;
    caret_ = text_.size();
}

// A step by word goes from its start to that of the next one.
size_t LineEdit::Next(int way, bool byWord) const {
    const auto isBlank = [&](size_t place) { return text_[place] == ' '; };
    size_t place = caret_;
    const auto step = [&] {
        do {
            // For -1 the cast wraps around, and the addition then takes one away.
            place += static_cast<size_t>(way);
        } while (IsWithinCharacter(text_, place));
    };
    if (way < 0) {
        while (byWord && place > 0 && isBlank(place - 1)) --place;
        if (place > 0) step();
        while (byWord && place > 0 && !isBlank(place - 1)) step();
    } else {
        if (place < text_.size()) step();
        while (byWord && place < text_.size() && !isBlank(place)) step();
        while (byWord && place < text_.size() && isBlank(place)) ++place;
    }
    return place;
}

void LineEdit::Step(int way, bool byWord, bool selects) {
    const bool leavesSelection = !selects && caret_ != anchor_ && !byWord;
    if (leavesSelection) return MoveTo(way < 0 ? SelectionBegin() : SelectionEnd(), false);
    MoveTo(Next(way, byWord), selects);
}

void LineEdit::Insert(std::string_view typed) {
    const size_t begin = SelectionBegin();
    text_.erase(begin, SelectionEnd() - begin);
    const size_t most = longest > 0 ? static_cast<size_t>(longest) : text_.max_size();
    // Room counts UTF-16 units, after the selection has gone and freed its own. The min keeps the
    // subtraction from wrapping when the text is already too long.
    const size_t room = most - std::min(most, ToUtf16(text_).size());
    const std::string line = OneLine(ValidUtf8(typed), room);
    text_.insert(begin, line);
    caret_ = anchor_ = begin + line.size();
}

void LineEdit::Erase(int way, bool byWord) {
    if (caret_ == anchor_) caret_ = Next(way, byWord);
    Insert("");
}

}  // namespace grindle
