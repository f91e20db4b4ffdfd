#pragma once

#include <string>
#include <string_view>

#include "engine/ui/graphics/graphic.h"
#include "engine/ui/layout/layout_item.h"
#include "engine/ui/text/text_layout.h"

namespace grindle {

struct LabelStyle {
    float size = 24;
    bool bold = false;
    bool italic = false;
    bool markup = true;
    bool wraps = true;
    bool shrinks = false;      // where one line would be longer than its place
    glm::vec2 align{0, 0.5f};  // from the left, and from the top
    float lineSpacing = 1;
    float outlineWidth = 0;
    Colour outline = Colour::Hex(0x1B2036);

    static constexpr auto Fields() {
        using S = LabelStyle;
        return FieldsOf<&S::size, &S::bold, &S::italic, &S::markup, &S::wraps, &S::shrinks,
                        &S::align, &S::lineSpacing, &S::outlineWidth, &S::outline>();
    }
};

// A text with markup (see TextLayout). What never changes is authored as a textId, and shown in the
// language of the player whenever the label is enabled.
class Label : public Graphic, public LayoutSource {
  public:
    Label() : Graphic(false) {}

    const std::string& Text() const { return text_; }
    // Setting the same text again costs nothing.
    void SetText(std::string_view text);
    const LabelStyle& Style() const { return style_; }
    void SetStyle(const LabelStyle& style);

    void OnEnable() override;
    void Draw(SpriteBatch& batch, const Rect& area, Colour tint) override;
    // The width of the text on one line, and its height in the width that it has.
    LayoutWish Wish(int axis) const override;

    static constexpr auto Fields() {
        return FieldsOf<&Label::text_, &Label::textId_, &Label::style_>(Graphic::Fields());
    }

  private:
    static constexpr float kNoLayout = -1;

    TextFormat Format() const;
    void Lay(const Font& font, float width);
    void TextChanged();

    void Show(std::string_view text);

    std::string text_;
    std::string textId_;  // of QZLang, until there is another text
    LabelStyle style_;
    TextLayout layout_;
    float layoutWidth_ = kNoLayout;
};

}  // namespace grindle
