/*
 * Shows the name, colour and number of a rarity in whichever parts the panel has.
 */
#include "gameui/gear/rarity_panel.h"

#include "config/meta/gear_levels.h"
#include "engine/render/colour_text.h"
#include "foundation/text/number_text.h"

namespace grindle {

Colour RarityPanel::GetRarityColor(const GearRarityTemplate& rarity) {
    return GetColorFromHexString(rarity.color);
}

void RarityPanel::Populate(const GearRarityTemplate* rarity, int count) const {
    // A negative count, such as the -1 from GearPanel, gives an empty text, while 0 is shown as a
    // number.
    if (countTxt) countTxt->SetText(count < 0 ? "" : AddCommasToInt(count));
    if (rarityTxt) rarityTxt->SetText(rarity ? rarity->name : "");
    // Without a rarity the text is emptied, but the colours stay as they were.
    if (!rarity) return;
    const Colour colour = GetRarityColor(*rarity);
    if (rarityTxt && colourRarityText) rarityTxt->SetColour(colour);
    if (rarityGraphic) rarityGraphic->SetColour(colour);
}

}  // namespace grindle
