/*
 * Fills a panel with what a box is called, costs and contains, and with how many of it the player
 * owns. Inject must have run first, as Populate reads the profile, the config and the assets. Both
 * Populate overloads end in the one that takes a box, which fills the general parts and then calls
 * PopulateRewards for money and cards. It can be called again on the same panel: old rarity rows
 * are removed before new ones are made.
 */
#include "gameui/boxes/gacha_box_ui.h"

#include <ranges>

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "config/meta/arenas.h"
#include "config/meta/cards.h"
#include "config/meta/gacha.h"
#include "engine/frame/engine.h"
#include "engine/render/colour_text.h"
#include "foundation/text/number_text.h"
#include "foundation/text/qz_lang.h"
#include "gameui/money/prices.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/gacha_boxes_system.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void GachaBoxUi::OnCreate() {
    SetActiveIfExists(rarityRow, false);
    if (justBoughtAni) justBoughtAni->ActivationStyle = ActivationStyles::None;
}

void GachaBoxUi::OnWake() {
    SetupBuyButtonCallbacks<GachaBoxUi*>(buyButtons, this, BuyButtonClicked);
}

void GachaBoxUi::Inject(Container& scope) {
    scope.Get(assets_, gameConfig_, user_);
}

bool GachaBoxUi::Populate(const RewardTemplate& reward) {
    // Only the first entry counts; if it is null, the panel keeps what it showed before.
    const auto boxes = reward.gachaBoxes();
    if (boxes.empty() || !boxes[0]) return false;
    Populate(*boxes[0]);
    return true;
}

void GachaBoxUi::AnimateJustBought() {
    if (justBoughtAni) justBoughtAni->OnTriggerSequence();
}

void GachaBoxUi::Populate(const GachaBoxTemplate& box, int ownedCount) {
    BoxTemplate = &box;
    // Without a division the placeholder in the name and the description becomes empty text.
    const TrophyDivision* division = user_->Profile.Arenas.TrophiesDivision();
    const Replacements texts{{"currentDivision", division ? division->name : ""}};
    if (nameTxt) nameTxt->SetText(QZLang::ReplaceString(box.name, texts));
    const bool isForMoney = GachaBoxesSystem::AreCardsAtBest(user_->Profile, box);
    const std::string about = isForMoney ? QZLang::Tran("box-cards-at-best") : box.desc;
    if (descTxt) descTxt->SetText(QZLang::ReplaceString(about, texts));
    if (iconImg && box.icon()) iconImg->SetSprite(assets_->Load<Sprite>(box.icon()));
    std::vector<SceneObject*> buttons;
    for (ButtonSymbol* button : buyButtons) buttons.push_back(&button->Object());
    // Filling the prices also tells whether the box is for sale at all, which decides if
    // buyableHolder is seen.
    const bool isSold = PopulatePrices(box.prices, buyCurrencies, buttons);
    SetActiveIfExists(buyableHolder, isSold);
    if (countTxt) countTxt->SetText(ownedCount > 0 ? AddCommasToInt(ownedCount) : "");
    SetActiveIfExists(owned, ownedCount > 0);
    SetActiveIfExists(notOwned, ownedCount < 1);
    SetActiveIfExists(OpenButton, ownedCount > 0);
    PopulateRewards(box);
}

// The rarest cards have the last rows. The most common ones are in every box and need none.
void GachaBoxUi::PopulateRewards(const GachaBoxTemplate& box) {
    PopulatePrices(box.reward ? box.reward->monies : List<Box<Money>>(), currencyRewards);
    GachaBoxesSystem::CardCounts counts;
    const int total = GachaBoxesSystem::GetCardRarityCounts(user_->Profile, box, counts);
    if (numCardRewards) numCardRewards->SetText(total > 0 ? "x" + AddCommasToInt(total) : "");
    if (!rarityHolder || !rarityRow) return;
    for (SceneObject* row : rarityHolder->Children()) {
        // The template stays, since the rows below are copied from it.
        if (row != &rarityRow->Object()) row->Destroy();
    }
    const auto& rarities = gameConfig_->Cache().SortedRarityCardsDescending;
    // The list runs from the rarest down, so reversed it begins with the most common, which is
    // dropped: A, B, C, D gives rows C, B, A, less those without cards.
    for (const auto* rarity : std::views::reverse(rarities) | std::views::drop(1)) {
        const int count = counts[rarity];
        if (count < 1) continue;
        SceneObject& row = GetEngine().Instantiate(rarityRow->Object(), rarityHolder);
        // OnCreate switched the template off, so each copy is switched on here.
        row.SetActive(true);
        row.Get<Label>()->SetText("x" + AddCommasToInt(count) + " " + rarity->name);
        row.Get<Label>()->SetColour(GetColorFromHexString(rarity->color));
    }
}

}  // namespace grindle
