#include "engine/ui/controls/text_field.h"

#include <utility>

#include "engine/objects/scene_object.h"
#include "engine/ui/ui_rect.h"
#include "foundation/text/unicode.h"

namespace grindle {

void TextField::OnCreate() {
    Selectable::OnCreate();
    // What players write is no markup.
    if (label) {
        LabelStyle style = label->Style();
        style.markup = false;
        label->SetStyle(style);
        align_ = style.align.x;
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
    if (label) {
        label->SetText(selected_ ? text_ + "|" : text_);
        KeepEndInSight();
    }
    if (placeholder) placeholder->Object().SetActive(text_.empty() && !selected_);
}

// Who writes more than the field has room for sees what he writes, not where he began.
void TextField::KeepEndInSight() {
    const auto* box = label->Object().Get<UiRect>();
    const bool isLonger = box && selected_ && label->Wish(0).preferred > box->Size().x;
    LabelStyle style = label->Style();
    const float before = std::exchange(style.align.x, isLonger ? 1 : align_);
    if (style.align.x != before) label->SetStyle(style);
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
    if (key == Key::Enter) submitted.Dispatch(text_);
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
