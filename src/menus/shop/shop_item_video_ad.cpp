#include "menus/shop/shop_item_video_ad.h"

#include "config/meta/shop.h"
#include "engine/container/container.h"
#include "meta/ads/video_ads_helper.h"

namespace grindle {

void ShopItemVideoAd::Inject(Container& scope) {
    scope.Get(videos_);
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
    if (ad_) videos_->ShowRewardedVideo(*ad_);
}

}  // namespace grindle
