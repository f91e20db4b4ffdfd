#pragma once

#include "gameui/cards/character_card_ui.h"
#include "menus/shop/shop_item_ui.h"

namespace grindle {

class BuyingHelper;
class MetaUi;
struct CardRotationShopItemTemplate;
struct PlayerShopCardRotationTO;

// Sells copies of the card that the shop offers for the moment.
class ShopItemCardRotation : public ShopItemUi {
  public:
    CharacterCardUi* cardUi = nullptr;
    Label* useTxt = nullptr;  // what the player has of it
    CurrencySymbol* priceUi = nullptr;
    ButtonSymbol* buyButton = nullptr;
    UIAnimSequence* boughtAni = nullptr;
    SceneObject* buyableHolder = nullptr;
    SceneObject* limitReachedHolder = nullptr;

    void Populate(const ShopItemTemplate& item) override;

    void OnCreate() override;
    void Inject(Container& scope) override;
    void OnStart() override;
    void OnUpdate() override { Draw(); }

    static constexpr auto Fields() {
        using S = ShopItemCardRotation;
        return FieldsOf<&S::cardUi, &S::useTxt, &S::priceUi, &S::buyButton, &S::boughtAni,
                        &S::buyableHolder, &S::limitReachedHolder>();
    }

  private:
    void Draw();
    void DrawUse(const CharacterCardTemplate& card) const;
    void OnBuyClicked(ButtonSymbol& button);

    UserProfile* user_ = nullptr;
    BuyingHelper* buying_ = nullptr;
    MetaUi* metaUi_ = nullptr;
    const CardRotationShopItemTemplate* shopItem_ = nullptr;
};

// Says what an offer asks for that the player cannot use yet.
class ShopItemLocked : public ShopItemUi {
  public:
    Label* requirementTxt = nullptr;

    void Populate(const ShopItemTemplate& item) override;

    void Inject(Container& scope) override;

    static constexpr auto Fields() { return FieldsOf<&ShopItemLocked::requirementTxt>(); }

  private:
    UserProfile* user_ = nullptr;
};

// The time until the shop offers other cards.
class ShopItemCardRotationTimerUi : public Component {
  public:
    Label* timeLeftTxt = nullptr;

    void Inject(Container& scope) override;
    void OnUpdate() override;

    static constexpr auto Fields() { return FieldsOf<&ShopItemCardRotationTimerUi::timeLeftTxt>(); }

  private:
    UserProfile* user_ = nullptr;
};

}  // namespace grindle
