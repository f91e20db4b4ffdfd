#pragma once

#include "gameui/boxes/gacha_box_ui.h"
#include "menus/shop/shop_item_ui.h"

namespace grindle {

class BuyingHelper;
class RootUI;
class ShopDialogRefreshSignal;

// Sells a box. One that the player has already can be opened here.
class ShopItemGachaBox : public ShopItemUi {
  public:
    GachaBoxUi* boxUi = nullptr;

    // Counts the stored boxes of an offer, which go by its name.
    static int CountStored(const PlayerProfile& profile, const ShopItemTemplate& item);
    void Populate(const ShopItemTemplate& item) override;

    void Inject(Container& scope) override;
    void OnStart() override;

    static constexpr auto Fields() { return FieldsOf<&ShopItemGachaBox::boxUi>(); }

  private:
    void OnChestBuyClicked(GachaBoxUi* ui, int priceIndex);
    void OnChestOpenClicked(ButtonSymbol& button);

    GameConfigHandle* gameConfig_ = nullptr;
    UserProfile* user_ = nullptr;
    RootUI* ui_ = nullptr;
    ShopDialogRefreshSignal* refresh_ = nullptr;
};

}  // namespace grindle
