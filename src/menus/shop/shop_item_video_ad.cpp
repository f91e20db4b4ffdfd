#include "menus/shop/shop_item_video_ad.h"

#include "config/meta/shop.h"
#include "engine/container/container.h"
#include "menus/shop/screen_shop.h"
#include "meta/ads/video_ads_helper.h"

namespace grindle {

void ShopItemVideoAd::Inject(Container& scope) {
    scope.Get(videos_, refresh_);
}

void ShopItemVideoAd::OnStart() {
    videoUi->ShowAdClicked.Add(Bind<&ShopItemVideoAd::OnShowAdClicked>(this));
}

void ShopItemVideoAd::Populate(const ShopItemTemplate& item) {
    ad_ = static_cast<const VideoAdShopItemTemplate&>(item).videoAd();
    videoUi->Populate(ad_);
    if (ad_) videos_->ShownRewardedVideoAdOffer(*ad_);
}

void ShopItemVideoAd::OnShowAdClicked() {
    if (!videos_->CanWatch(ad_)) return;
    isWatched_ = true;
    videos_->ShowRewardedVideo(*ad_);
}

// The shop lists its offers anew after a video: there may be no further one to offer.
void ShopItemVideoAd::OnUpdate() {
    if (!isWatched_ || videos_->IsRunning()) return;
    isWatched_ = false;
    refresh_->Dispatch();
}

}  // namespace grindle
