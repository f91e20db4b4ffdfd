#include "menus/shop/shop_item_gacha_box.h"

#include <algorithm>

#include "app/config/game_config_handle.h"
#include "config/meta/gacha.h"
#include "config/meta/shop.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"
#include "engine/frame/engine.h"
#include "gameui/boxes/gacha_box_dialog.h"
#include "gameui/boxes/open_box.h"
#include "gameui/guidance/lightbox_tutorial.h"
#include "gameui/root/root_ui.h"
#include "menus/shop/screen_shop.h"
#include "meta/economy/player_inventory.h"
#include "meta/economy/rewarding_group.h"
#include "meta/profile/user_profile.h"

namespace grindle {

int ShopItemGachaBox::CountStored(const PlayerProfile& profile, const ShopItemTemplate& item) {
    return static_cast<int>(std::ranges::count_if(
        profile.Inventory.GachaBoxes(),
        [&](const GachaBoxTemplate* box) { return box && box->id == item.id; }));
}

void ShopItemGachaBox::Inject(Container& scope) {
    scope.Get(gameConfig_, user_, ui_, refresh_);
}

void ShopItemGachaBox::OnStart() {
    boxUi->BuyButtonClicked.Add(Bind<&ShopItemGachaBox::OnChestBuyClicked>(this));
    if (boxUi->OpenButton) {
        boxUi->OpenButton->Clicked.Add(Bind<&ShopItemGachaBox::OnChestOpenClicked>(this));
    }
}

void ShopItemGachaBox::Populate(const ShopItemTemplate& item) {
    const GachaBoxTemplate* box = static_cast<const GachaBoxShopItemTemplate&>(item).gachaBox();
    if (!box) return;
    boxUi->Populate(*box, CountStored(user_->Profile, item));
    auto* lightbox =
        boxUi->OpenButton ? boxUi->OpenButton->Object().Get<LightboxTutorial>() : nullptr;
    if (lightbox) lightbox->stepElement = "shop-" + box->id;
}

void ShopItemGachaBox::OnChestOpenClicked(ButtonSymbol&) {
    const GachaBoxTemplate& box = *boxUi->BoxTemplate;
    const auto rewards = user_->Profile.Inventory.OpenUserGachaBox(box, -1);
    if (!rewards) return;
    user_->Save();  // before anything of it is seen
    OpenBox(*ui_, *gameConfig_, box, rewards);
    refresh_->Dispatch();
}

// The price only opens the box's dialog: the player reads what is in it, and buys it there, at the
// price that he has chosen.
void ShopItemGachaBox::OnChestBuyClicked(GachaBoxUi*, int priceIndex) {
    const auto& dialogs = MenuDialogsOf(gameConfig_->Data());
    auto* dialog = ui_->AddDialogPrototypeFromAsset<GachaBoxDialog>(dialogs.gachaBoxDialog());
    if (!dialog) return;
    const GachaBoxTemplate& box = *boxUi->BoxTemplate;
    dialog->ShowBuyable(
        box,
        [user = user_, &box, priceIndex] { return user->Profile.Inventory.Buy(box, priceIndex); },
        [self = Weak<ShopItemGachaBox>(this), engine = &GetEngine(), ui = ui_, config = gameConfig_,
         &box](std::shared_ptr<RewardingGroup> rewards) {
            engine->audio.Post("lootbox-buy");
            if (self) self->boxUi->AnimateJustBought();
            OpenBox(*ui, *config, box, std::move(rewards));
        });
}

}  // namespace grindle
