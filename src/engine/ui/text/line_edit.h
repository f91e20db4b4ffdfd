#pragma once

#include <string>
#include <string_view>

namespace grindle {

// One line of text while it is written: what it says, where the caret stands, and what is selected.
// Places count bytes; a caret never stands within a character.
class LineEdit {
  public:
    int longest = 0;  // characters; 0: no limit

    const std::string& Text() const { return text_; }
    // Sets the text. The caret stays as far from the end as it was, so that somebody may correct
    // what was just typed.
    void SetText(std::string_view text);

    size_t Caret() const { return caret_; }
    size_t SelectionBegin() const { return caret_ < anchor_ ? caret_ : anchor_; }
    size_t SelectionEnd() const { return caret_ < anchor_ ? anchor_ : caret_; }
    std::string_view Selected() const;

    // Moves the caret, and selects what lies between, or nothing any more.
    void MoveTo(size_t place, bool selects);
    void Step(int way, bool byWord, bool selects);  // -1: to the left
    void SelectAll();

    // Types in place of what is selected, as much as there is room for.
    void Insert(std::string_view typed);
    // Erases what is selected, or else what lies on that side of the caret.
    void Erase(int way, bool byWord);

  private:
    size_t Next(int way, bool byWord) const;

    std::string text_;
    size_t caret_ = 0;
    size_t anchor_ = 0;  // where the selection began
};

}  // namespace grindle
