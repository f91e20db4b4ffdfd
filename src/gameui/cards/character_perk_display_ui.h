#pragma once

#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"

namespace grindle {

class GameAssetLoader;
struct CharacterPerk;

// Something extra that a card gives its hero.
class CharacterPerkDisplayUi : public Component {
  public:
    Label* nameTxt = nullptr;
    Label* descriptionTxt = nullptr;
    UiImage* iconImg = nullptr;
    UiImage* background = nullptr;
    Colour defaultColour;
    Colour specialColor;  // for one that works on certain maps only

    void Populate(const CharacterPerk& perk);

    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        using C = CharacterPerkDisplayUi;
        return FieldsOf<&C::nameTxt, &C::descriptionTxt, &C::iconImg, &C::background,
                        &C::defaultColour, &C::specialColor>();
    }

  private:
    GameAssetLoader* assets_ = nullptr;
};

}  // namespace grindle
