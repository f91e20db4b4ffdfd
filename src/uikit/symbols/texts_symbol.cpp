/*
 * Reads and writes labels by index and passes over an index without a label, so SetTexts may be
 * given more texts than there are labels.
 */
#include "uikit/symbols/texts_symbol.h"

namespace grindle {

void TextsSymbol::SetText(std::string_view text, size_t index) const {
    if (index >= TextObjects.size()) return;
    TextObjects[index]->SetText(text);
    // There may be fewer backgrounds than labels; an empty text hides its own.
    if (index < Backgrounds.size()) Backgrounds[index]->SetActive(!text.empty());
}

std::string_view TextsSymbol::GetText(size_t index) const {
    return index < TextObjects.size() ? TextObjects[index]->Text() : std::string_view();
}

void TextsSymbol::SetTexts(const std::vector<std::string>& texts) const {
    for (size_t i = 0; i < texts.size(); ++i) SetText(texts[i], i);
}

std::vector<std::string> TextsSymbol::GetTexts() const {
    std::vector<std::string> texts;
    for (const Label* label : TextObjects) texts.push_back(label->Text());
    return texts;
}

}  // namespace grindle
