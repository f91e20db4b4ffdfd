#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/graphics/label.h"

namespace grindle {

// The texts of a block that many screens use, by their numbers. Each may have a background, which
// is only seen while there is a text on it.
class TextsSymbol : public Component {
  public:
    std::vector<Label*> TextObjects;
    std::vector<SceneObject*> Backgrounds;

    // Texts by their numbers. One without a label does nothing, and is empty.
    void SetText(std::string_view text, size_t index = 0) const;
    std::string_view GetText(size_t index = 0) const;
    // Sets the first texts; the others stay as they are.
    void SetTexts(const std::vector<std::string>& texts) const;
    std::vector<std::string> GetTexts() const;

    static constexpr auto Fields() {
        return FieldsOf<&TextsSymbol::TextObjects, &TextsSymbol::Backgrounds>();
    }
};

}  // namespace grindle
