/*
 * Lets a player edit one line of text and lays a caret and a selection mark over its label. Keys,
 * typed text and pointer presses change `line_`, and Show then copies it to the label, scrolls it
 * and places the marks. PlaceOf turns a character into a distance on the label and CharacterAt
 * goes the other way, both in byte offsets. Edits that can alter the text go through Change, which
 * decides whether `changed` is dispatched.
 */
#include "engine/ui/controls/text_field.h"

#include <algorithm>
#include <iterator>
#include <vector>

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/objects/scene_object.h"
#include "engine/services/device.h"
#include "engine/window/keyboard.h"

namespace grindle {

void TextField::Inject(Container& scope) {
    scope.Find(device_);  // no clipboard without one
}

void TextField::OnCreate() {
    Selectable::OnCreate();
    line_.longest = longest_;
    // The text that players write is no markup.
    if (label) {
        LabelStyle style = label->Style();
        style.markup = false;
        label->SetStyle(style);
        // KeepCaretInSight overwrites the label's alignment while a text is too long, so the one
        // it began with is kept here to return to.
        align_ = style.align.x;
    }
    Show();
}

void TextField::OnLateUpdate() {
    const auto* rect = Object().Get<UiRect>();
    if (!selected_ || !rect) return;
    const auto corners = rect->WorldCorners();
    GetEngine().input.writing = {glm::vec2(corners[0]), glm::vec2(corners[2])};
}

// --- Editing

template <class Edit>
void TextField::Change(Edit edit) {
    // A copy, since the edit works on the same string. An edit that leaves the text as it was is
    // shown but not dispatched.
    const std::string before = line_.Text();
    edit();
    Show();
    if (line_.Text() != before) changed.Dispatch(line_.Text());
}

void TextField::SetText(std::string_view text) {
    if (text != line_.Text()) Change([&] { line_.SetText(text); });
}

void TextField::OnText(std::string_view typed) {
    if (selected_) Change([&] { line_.Insert(typed); });
}

void TextField::OnKey(const WindowEvent& press) {
    if (!selected_) return;
    const bool byWord = press.control;
    switch (press.key) {
        // Enter and Escape do not end the editing here. The event system deselects after this
        // call, and OnSelect then dispatches `edited`.
        case Key::Enter:
            return submitted.Dispatch(line_.Text());
        case Key::Escape:
            return cancelled.Dispatch(line_.Text());
        case Key::Backspace:
            return Change([&] { line_.Erase(-1, byWord); });
        case Key::Delete:
            return Change([&] { line_.Erase(1, byWord); });
        case Key::Left:
            line_.Step(-1, byWord, press.shift);
            break;
        case Key::Right:
            line_.Step(1, byWord, press.shift);
            break;
        case Key::Home:
            line_.MoveTo(0, press.shift);
            break;
        case Key::End:
            line_.MoveTo(line_.Text().size(), press.shift);
            break;
        default:
            if (press.control) OnCommand(press.key);
            return;
    }
    Show();
}

void TextField::OnCommand(Key letter) {
    if (letter == KeyOfLetter('A')) {
        line_.SelectAll();
        return Show();
    }
    if (!device_) return;
    if (letter == KeyOfLetter('V')) return OnText(device_->CopiedText());
    const bool cuts = letter == KeyOfLetter('X');
    // Without a selection the clipboard keeps what it has.
    if ((!cuts && letter != KeyOfLetter('C')) || line_.Selected().empty()) return;
    device_->CopyText(line_.Selected());
    // Cutting is typing nothing over the selection. It has to follow the copy, which still reads
    // the selected text.
    if (cuts) OnText("");
}

void TextField::OnSelect(bool selected) {
    // Only selecting needs a working control. A field that stopped working meanwhile can still be
    // deselected and so end its editing.
    if (selected && !Works()) return;
    const bool ended = selected_ && !selected;
    selected_ = selected;
    // A field selected by code starts with the caret at the end. With a press, OnPress comes after
    // this and moves the caret to the pointer.
    if (selected) line_.MoveTo(line_.Text().size(), false);
    Show();
    if (ended) edited.Dispatch(line_.Text());
}

void TextField::OnPress(const PointerEvent& event) {
    Selectable::OnPress(event);
    line_.MoveTo(CharacterAt(event.position), false);
    Show();
}

void TextField::OnDrag(const PointerEvent& event) {
    line_.MoveTo(CharacterAt(event.position), true);
    Show();
}

// --- What is seen

void TextField::Show() {
    if (placeholder) placeholder->Object().SetActive(line_.Text().empty());
    if (!label) return;
    label->SetText(line_.Text());
    // Must come after SetText, as it measures the label's new text, and before the marks, as
    // PlaceOf reads the alignment that it sets.
    KeepCaretInSight();
    // The caret spans no characters and is seen by its thickness alone. The selection has none, so
    // it disappears when it is empty.
    const auto show = [&](UiRect* mark, size_t begin, size_t end, float thickness) {
        if (!mark) return;
        const float from = PlaceOf(begin);
        mark->SetSpan(0, from, std::max(PlaceOf(end) - from, thickness));
        mark->Object().SetActive(selected_ && (begin < end || thickness > 0));
    };
    constexpr float kCaret = 2;
    show(caret, line_.Caret(), line_.Caret(), kCaret);
    show(selection, line_.SelectionBegin(), line_.SelectionEnd(), 0);
}

// A player who writes more than the field has room for sees what he writes, not where he began.
void TextField::KeepCaretInSight() {
    const auto* box = label->Object().Get<UiRect>();
    const float longer = box ? label->Wish(0).preferred - box->Size().x : 0;
    LabelStyle style = label->Style();
    style.align.x = align_;
    if (selected_ && longer > 0) {
        // The difference takes the alignment out and leaves the width of the text before the
        // caret.
        const float place = PlaceOf(line_.Caret()) - PlaceOf(0);
        // Moves the text no further than the caret needs. In a box of 100 with a text of 160 and
        // the caret at 130, `hidden_` must lie from 30 to 130, so 0 becomes 30. The next clamp
        // keeps it within the surplus of 60, and 30 / 60 gives an alignment of 0.5, which puts the
        // caret at the right edge.
        hidden_ = std::clamp(hidden_, place - box->Size().x, place);
        hidden_ = std::clamp(hidden_, 0.0f, longer);
        style.align.x = hidden_ / longer;
    }
    if (style.align.x != label->Style().align.x) label->SetStyle(style);
}

float TextField::PlaceOf(size_t character) const {
    const Font* font = GetEngine().ui.font;
    const auto* box = label->Object().Get<UiRect>();
    if (!font || !box) return 0;
    const LabelStyle& style = label->Style();
    const auto widthOf = [&](std::string_view text) { return font->Width(text) * style.size; };
    const std::string_view text = line_.Text();
    // The free room times the alignment is where the text starts: 40 wide in a box of 100 at 0.5
    // starts at 30. For a longer text the room is negative and the start lies left of the box.
    return (box->Size().x - widthOf(text)) * style.align.x + widthOf(text.substr(0, character));
}

size_t TextField::CharacterAt(glm::vec2 pixel) const {
    const std::string& text = line_.Text();
    const auto* box = label ? label->Object().Get<UiRect>() : nullptr;
    if (!box) return text.size();
    const float place = box->Object().transform.PointToLocal({pixel, 0}).x - box->Area().min.x;
    std::vector<size_t> begins;
    for (size_t i = 0; i < text.size(); ++i) {
        // Bytes of the form 10xxxxxx continue a UTF-8 character. Skipping them keeps the caret
        // from landing inside one.
        if ((text[i] & 0xC0) != 0x80) begins.push_back(i);
    }
    begins.push_back(text.size());
    const auto placeOf = [this](size_t character) { return PlaceOf(character); };
    // Finds the first start at or right of the pointer, then compares it with the one before. With
    // starts at 0, 10 and 20 and the pointer at 14, 10 wins by 4 to 6; a tie goes to the left.
    // Past the last start, the end of the text is taken.
    const auto right = std::ranges::lower_bound(begins, place, {}, placeOf);
    if (right == begins.begin()) return 0;
    const size_t left = *std::prev(right);
    const bool isNearer = right != begins.end() && placeOf(*right) - place < place - placeOf(left);
    return isNearer ? *right : left;
}

}  // namespace grindle
