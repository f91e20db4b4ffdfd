/*
 * Shows a text that is laid out only when drawn. A change of text or style forgets the width of
 * the last layout and asks for a new arrangement; Draw then lays the text out if the width differs
 * from the remembered one. Wish measures with a layout of its own, so the drawn one stays as it
 * is.
 */
#include "engine/ui/graphics/label.h"

#include <utility>

#include "engine/frame/engine.h"
#include "engine/ui/ui_rect.h"
#include "foundation/text/qz_lang.h"

namespace grindle {

void Label::OnEnable() {
    Graphic::OnEnable();
    if (!textId_.empty()) Show(QZLang::Tran(textId_));
}

void Label::SetText(std::string_view text) {
    // Without the id, enabling the label again does not put the translation back over this text.
    textId_.clear();
    Show(text);
}

void Label::Show(std::string_view text) {
    if (text == text_) return;
    text_ = text;
    TextChanged();
}

void Label::SetStyle(const LabelStyle& style) {
    style_ = style;
    TextChanged();
}

void Label::TextChanged() {
    layoutWidth_ = kNoLayout;
    Changed();
    RequestLayout(*this);
}

TextFormat Label::Format() const {
    return {.style = {.size = style_.size,
                      .ink = {.border = style_.outline, .borderWidth = style_.outlineWidth},
                      .bold = style_.bold,
                      .italic = style_.italic},
            .align = style_.align.x,
            .lineSpacing = style_.lineSpacing,
            .markup = style_.markup};
}

void Label::Lay(const Font& font, float width) {
    TextFormat format = Format();
    layout_.Set(text_, font, format, style_.wraps ? width : 0);
    const float needed = layout_.Size().x;
    if (!style_.shrinks || needed <= width) return;
    // A text 200 wide in a place of 150 is set again at three quarters of its size, now without
    // wrapping.
    format.style.size *= width / needed;
    layout_.Set(text_, font, format);
}

void Label::Draw(SpriteBatch& batch, const Rect& area, Colour tint) {
    const float width = style_.wraps || style_.shrinks ? area.Width() : 0;
    if (width != std::exchange(layoutWidth_, width)) Lay(batch.Atlas().TextFont(), width);
    const float above = (area.Height() - layout_.Size().y) * style_.align.y;
    layout_.Draw(batch, {area.min.x, area.max.y - above}, area.Width(), tint);
}

LayoutWish Label::Wish(int axis) const {
    const Font* font = Object().GetEngine() ? GetEngine().ui.font : nullptr;
    if (!font) return {};
    const UiRect* rect = Object().Get<UiRect>();
    // Only the height depends on the width, so axis 0 must be arranged before axis 1.
    const bool wraps = axis == 1 && style_.wraps && rect;
    TextLayout layout;
    layout.Set(text_, *font, Format(), wraps ? rect->Size().x : 0);
    return {0, layout.Size()[axis], 0};
}

}  // namespace grindle
