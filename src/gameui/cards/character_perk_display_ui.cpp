/*
 * Fills the view of one perk with its name, text and icon, and picks the background colour by
 * whether the perk has level restrictions.
 */
#include "gameui/cards/character_perk_display_ui.h"

#include "app/assets/game_asset_loader.h"
#include "config/meta/cards.h"

namespace grindle {

void CharacterPerkDisplayUi::Inject(Container& scope) {
    scope.Get(assets_);
}

void CharacterPerkDisplayUi::Populate(const CharacterPerk& perk) {
    if (nameTxt) nameTxt->SetText(perk.name);
    if (descriptionTxt) descriptionTxt->SetText(perk.desc);
    if (iconImg) iconImg->SetSprite(assets_->Load<Sprite>(perk.icon()));
    // Only the id is tested; the restrictions themselves are not loaded.
    const bool isSpecial = !perk.levelRestrictions_id.empty();
    if (background) background->SetColour(isSpecial ? specialColor : defaultColour);
}

}  // namespace grindle
