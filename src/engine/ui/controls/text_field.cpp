#include "engine/ui/controls/text_field.h"

#include "engine/objects/scene_object.h"

#include "foundation/text/unicode.h"

namespace grindle {

void TextField::OnCreate() {
    Selectable::OnCreate();
    // What players write is no markup.
    if (label) {
        LabelStyle style = label->Style();
        style.markup = false;
        label->SetStyle(style);
    }
    Show();
}

void TextField::SetText(std::string_view text) {
    if (longest_ > 0) text = FirstUnits(text, static_cast<size_t>(longest_));
    if (text == text_) return;
    text_ = text;
    Show();
    changed.Dispatch(text_);
}

void TextField::Show() {
    if (label) label->SetText(selected_ ? text_ + "|" : text_);
    if (placeholder) placeholder->Object().SetActive(text_.empty() && !selected_);
}

void TextField::OnSelect(bool selected) {
    if (selected && !Works()) return;
    const bool ended = selected_ && !selected;
    selected_ = selected;
    Show();
    if (ended) edited.Dispatch(text_);
}

void TextField::OnKey(Key key) {
    if (!selected_) return;
    if (key == Key::Backspace && !text_.empty()) {
        size_t last = text_.size() - 1;
        while (last > 0 && (text_[last] & 0xC0) == 0x80) --last;
        SetText(std::string_view(text_).substr(0, last));
    }
}

void TextField::OnText(std::string_view typed) {
    if (selected_) SetText(text_ + std::string(typed));
}

}  // namespace grindle
