#pragma once

#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"

namespace grindle {

struct GearRarityTemplate;

// How rare a piece of gear is, and how many there are of it.
class RarityPanel : public Component {
  public:
    Label* rarityTxt = nullptr;
    UiImage* rarityGraphic = nullptr;  // takes the colour of the rarity
    Label* countTxt = nullptr;
    bool colourRarityText = true;

    // Shows a rarity and a number, but none below 0.
    void Populate(const GearRarityTemplate* rarity, int count) const;
    static Colour GetRarityColor(const GearRarityTemplate& rarity);

    static constexpr auto Fields() {
        using R = RarityPanel;
        return FieldsOf<&R::rarityTxt, &R::rarityGraphic, &R::countTxt, &R::colourRarityText>();
    }
};

}  // namespace grindle
