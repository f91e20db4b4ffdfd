#pragma once

#include "gameui/money/video_ads_ui.h"
#include "menus/shop/shop_item_ui.h"

namespace grindle {

class ShopDialogRefreshSignal;

// Offers a video that pays. The session plays and pays it, so the shop may be gone by then.
class ShopItemVideoAd : public ShopItemUi {
  public:
    VideoAdsUi* videoUi = nullptr;

    void Populate(const ShopItemTemplate& item) override;

    void Inject(Container& scope) override;
    void OnStart() override;
    void OnUpdate() override;

    static constexpr auto Fields() { return FieldsOf<&ShopItemVideoAd::videoUi>(); }

  private:
    void OnShowAdClicked();

    ShopDialogRefreshSignal* refresh_ = nullptr;
    VideoAdsHelper* videos_ = nullptr;
    const VideoAdTemplate* ad_ = nullptr;
    bool isWatched_ = false;
};

}  // namespace grindle
