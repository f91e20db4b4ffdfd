#include "menus/shop/shop_item_card_rotation.h"

#include "config/meta/shop.h"
#include "config/rules/levels.h"
#include "config/transfer/profile_inventory.h"
#include "foundation/text/char_array.h"
#include "foundation/text/qz_lang.h"
#include "foundation/text/time_text.h"
#include "meta/economy/buying_helper.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/player_shop_card_rotations.h"
#include "meta/economy/requirements.h"
#include "meta/economy/rewarding_group.h"
#include "meta/meta_ui.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void ShopItemCardRotation::OnCreate() {
    if (boughtAni) boughtAni->ActivationStyle = ActivationStyles::None;
}

void ShopItemCardRotation::Inject(Container& scope) {
    scope.Get(user_, buying_, metaUi_);
}

void ShopItemCardRotation::OnStart() {
    if (buyButton) buyButton->Clicked.Add(Bind<&ShopItemCardRotation::OnBuyClicked>(this));
}

void ShopItemCardRotation::Populate(const ShopItemTemplate& item) {
    shopItem_ = &static_cast<const CardRotationShopItemTemplate&>(item);
    Draw();
}

// The offer changes with the clock, its price with each copy.
void ShopItemCardRotation::Draw() {
    PlayerShopCardRotations& rotations = user_->Profile.ShopCardRotations;
    const PlayerShopCardRotationTO& offer = rotations.FindRotationTo(*shopItem_);
    if (!offer.card()) return Object().SetActive(false);
    if (cardUi && cardUi->CharCard() != offer.card()) cardUi->Populate(*offer.card(), 0, 0);
    if (useTxt) DrawUse(*offer.card());
    const CurrencyTemplate* currency = rotations.GetCurrencyToBuy(offer);
    const int price = rotations.GetCostAmountToBuy(offer);
    const bool isLeft = currency && price > 0;
    if (priceUi && isLeft && (priceUi->Amount() != price || priceUi->Currency() != currency)) {
        priceUi->Set(currency, price);
    }
    SetActiveIfExists(priceUi, isLeft);
    SetActiveIfExists(buyableHolder, isLeft);
    SetActiveIfExists(limitReachedHolder, !isLeft);
}

// Copies of a card say what the player has of it: one more is worth something only with others.
void ShopItemCardRotation::DrawUse(const CharacterCardTemplate& card) const {
    const CharacterCardTO* owned = user_->Profile.CharacterCards.FindCardTo(&card);
    const int level = owned ? owned->level + 1 : 1;
    const CharacterCardLevelTemplate* next = GetCardLevel(card.leveling(), level);
    CharReplacer& values = CharReplacer::CleanShared()
                               .Bind("level", level)
                               .Bind("count", owned ? owned->numCards : 0)
                               .Bind("needed", next ? next->cardsRequired : 0);
    const char* const id = !owned ? "shop-card-new" : next ? "shop-card-copy" : "shop-card-best";
    useTxt->SetText(WriteLoc(CharArray::CleanShared(), id, values).View());
}

void ShopItemCardRotation::OnBuyClicked(ButtonSymbol&) {
    PlayerShopCardRotations& rotations = user_->Profile.ShopCardRotations;
    buying_->Buy(rotations.BuyCard(rotations.FindRotationTo(*shopItem_)),
                 [self = Weak<ShopItemCardRotation>(this),
                  metaUi = metaUi_](const std::shared_ptr<RewardingGroup>& rewards) {
                     if (!rewards) return;
                     if (self && self->boughtAni) self->boughtAni->OnTriggerSequence();
                     metaUi->ShowReward(rewards);
                 });
}

void ShopItemLocked::Inject(Container& scope) {
    scope.Get(user_);
}

void ShopItemLocked::Populate(const ShopItemTemplate& item) {
    if (!requirementTxt) return;
    requirementTxt->SetText(Requirements::GetRequirement(user_->Profile, item.requirement.Get()));
}

void ShopItemCardRotationTimerUi::Inject(Container& scope) {
    scope.Get(user_);
}

void ShopItemCardRotationTimerUi::OnUpdate() {
    const auto left = user_->Profile.ShopCardRotations.TimeLeftToNextRotation();
    if (timeLeftTxt) timeLeftTxt->SetText(WriteLoc(CharArray::CleanShared(), left).View());
}

}  // namespace grindle
