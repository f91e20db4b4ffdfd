#pragma once

#include "foundation/signals/connection.h"
#include "gameui/screens/screen_base.h"
#include "menus/shop/shop_category_item.h"

namespace grindle {

class GameAssetLoader;
class UserProfile;
class VideoAdsHelper;
struct ScenoAsset;
struct ShopItemTemplate;

// Some offer has changed, so an open shop lists them anew.
class ShopDialogRefreshSignal : public Signal<> {};

// What can be bought, by categories.
class ScreenShop : public ScreenBase {
  public:
    SceneObject* categoriesContainer = nullptr;
    ShopCategoryItem* categoryPrototype = nullptr;
    SceneObject* itemContainer = nullptr;
    SceneObject* noItemsMessage = nullptr;
    SceneObject* allAtBestMessage =
        nullptr;                         // in its place, where no card is left to be made better
    SceneObject* overlayArea = nullptr;  // of what a category draws over its items
    float itemRevealSecs = 0;
    float itemRevealDelaySecs = 0;

    void MovedToTop() override;
    void MovedToQueue() override;
    // Takes a currency, and shows what brings it.
    void SetCustomScreenLaunchData(const ScreenLaunchData& data) override;

    void OnWake() override;
    void Inject(Container& scope) override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using S = ScreenShop;
        return FieldsOf<&S::categoriesContainer, &S::categoryPrototype, &S::itemContainer,
                        &S::noItemsMessage, &S::allAtBestMessage, &S::overlayArea,
                        &S::itemRevealSecs, &S::itemRevealDelaySecs>(ScreenBase::Fields());
    }

  private:
    struct Offer {
        const ShopItemTemplate* item;
        const ScenoAsset* widget;
        bool operator==(const Offer&) const = default;
    };
    void EnsureCategoriesPopulated();
    void SetCategory(ShopCategoryItem& category);
    void RefreshItems();
    std::vector<Offer> FindOffers() const;
    bool SellsCards() const;
    void AddItem(const Offer& offer);
    void OnCategoryClicked(ButtonSymbol& button);

    GameAssetLoader* assets_ = nullptr;
    UserProfile* user_ = nullptr;
    const VideoAdsHelper* videos_ = nullptr;
    ScreenChangedSignal* screenChanged_ = nullptr;
    ShopDialogRefreshSignal* refresh_ = nullptr;
    Connection refreshes_;
    std::vector<ShopCategoryItem*> categories_;
    ShopCategoryItem* currentCategory_ = nullptr;
    std::vector<Offer> offers_;
    std::vector<SceneObject*> items_;
    Weak<SceneObject> itemsOverlay_;
};

}  // namespace grindle
