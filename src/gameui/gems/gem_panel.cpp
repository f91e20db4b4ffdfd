/*
 * Fills the widgets of a panel that describes one rune or perk. Populate sets the content and
 * SetUnlocked the state and prices; neither calls the other, so a panel that is reused keeps its
 * old state until SetUnlocked runs again. Inject has to come before the first icon, since the
 * sprite is loaded through assets_.
 */
#include "gameui/gems/gem_panel.h"

#include "app/assets/game_asset_loader.h"
#include "config/meta/gear_levels.h"
#include "config/rules/money.h"
#include "engine/render/colour_text.h"
#include "gameui/money/prices.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void GemPanel::OnCreate() {
    SetupBuyButtonCallbacks<GemPanel*>(buyButtons, this, BuyButtonClicked);
    SetActiveIfExists(buyableHolder, false);
}

void GemPanel::Inject(Container& scope) {
    scope.Get(assets_);
}

void GemPanel::Populate(const GemTemplate* gem) {
    Gem = gem;
    if (nameTxt) nameTxt->SetText(gem ? gem->name : "");
    if (descTxt) descTxt->SetText(gem ? gem->desc : "");
    const GearRarityTemplate* rarity = gem ? gem->rarity() : nullptr;
    if (rarityTxt) {
        rarityTxt->SetText(rarity ? rarity->name : "");
        // Without a rarity the label keeps its last colour, which does not show because its text
        // has just been emptied.
        if (rarity) rarityTxt->SetColour(GetColorFromHexString(rarity->color));
    }
    PopulateImage(gem ? gem->icon() : nullptr);
}

void GemPanel::PopulateImage(const ScenoAsset* image) const {
    SetActiveIfExists(iconImg, image != nullptr);
    if (iconImg && image) iconImg->SetSprite(assets_->Load<Sprite>(image));
}

void GemPanel::SetUnlocked(bool unlocked, const List<Box<Money>>& price, bool canBuy) const {
    SetActiveIfExists(unlockedRoot, unlocked);
    SetActiveIfExists(lockedRoot, !unlocked);
    // The first price decides. Unlocked without a price turns on activeRoot; a price turns on
    // notActiveRoot, locked or not; locked without a price turns on neither.
    const bool isActive = !Exists(price, 0);
    SetActiveIfExists(activeRoot, isActive && unlocked);
    SetActiveIfExists(notActiveRoot, !isActive);
    std::vector<SceneObject*> buttons;
    for (ButtonSymbol* button : buyButtons) {
        buttons.push_back(&button->Object());
        button->SetInteractivity(canBuy ? Interactivities::Enabled : Interactivities::Disabled);
    }
    SetActiveIfExists(buyableHolder, PopulatePrices(price, buyCurrencies, buttons));
}

void GemPanel::SetOwner(const EntityTemplate& hero) const {
    if (owner) owner->Populate(hero, false);
}

void GemPanel::SetLockedText(std::string_view text) const {
    if (lockedTxt) lockedTxt->SetText(text);
}

}  // namespace grindle
