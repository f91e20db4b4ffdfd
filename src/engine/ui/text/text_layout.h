#pragma once

#include <glm/vec2.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/sprites/sprite_batch.h"
#include "foundation/text/markup.h"

namespace grindle {

struct TextFormat {
    TextStyle style;
    float align = 0;        // of each line, from 0 (left) to 1 (right)
    float lineSpacing = 1;  // times the font's own
    bool markup = true;
};

// A text broken into lines. Markup changes the style of what it encloses:
//
//     <b>bold</b> <i>italic</i> <size=30>in pixels</size> <size=150%>of the size around</size>
//     <color=red>by name</color> <color=#FF8800>or number</color>
//
// Anything else in angle brackets is text like any other, and "<<" is one of them. A layout can be
// set again and again, and then allocates nothing.
class TextLayout {
  public:
    // Lines break where the text says so and, with a width, where they would be longer.
    void Set(std::string_view text, const Font& font, const TextFormat& format, float width = 0);

    // The size of the text: as wide as the longest line, as high as all.
    glm::vec2 Size() const { return size_; }
    size_t Lines() const { return lines_.size(); }
    // The text without markup.
    const std::string& Plain() const { return plain_; }

    // Draws the text into a box of this width; the tint colours everything.
    void Draw(SpriteBatch& batch, glm::vec2 upperLeft, float boxWidth, Colour tint = {}) const;

  private:
    struct Stretch {  // characters of one style
        size_t begin;
        size_t end;
        TextStyle style;
    };
    struct Run {  // and what of them is on one line
        size_t begin;
        size_t end;
        size_t stretch;
        float left;
    };
    struct Line {
        size_t lastRun;
        float width;
        float baseline;  // from the top down
    };

    void Parse(std::string_view text);
    bool OpenOrClose(std::string_view tag);
    void BreakLines(const Font& font, float width);
    void AddLine(const Font& font, size_t begin, size_t end);
    const TextStyle& StyleAt(size_t character) const;

    TextFormat format_;
    std::string plain_;
    std::vector<TextStyle> open_;  // the last is the current one
    std::vector<Stretch> stretches_;
    std::vector<Run> runs_;
    std::vector<Line> lines_;
    glm::vec2 size_{0};
};

}  // namespace grindle
