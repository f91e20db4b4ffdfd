/*
 * Names the lacking currency, offers the video from the settings and closes after it. Populate
 * fills the parts and reports the offer if the video can be watched. A click starts the video
 * through the helper, which OnUpdate then polls until it no longer runs.
 */
#include "gameui/money/not_enough_premium_dialog.h"

#include "app/config/game_config_handle.h"
#include "config/meta/levelling.h"
#include "config/meta/shop.h"
#include "config/root/settings.h"
#include "config/rules/ui_measures.h"
#include "engine/container/container.h"
#include "foundation/text/qz_lang.h"
#include "meta/ads/video_ads_helper.h"

namespace grindle {

void NotEnoughPremiumDialog::Inject(Container& scope) {
    BaseDialog::Inject(scope);
    scope.Get(videoAdsHelper_);
}

const VideoAdTemplate* NotEnoughPremiumDialog::VideoAd() const {
    const auto& settings = OrDefault(gameConfig_->Data().Settings);
    return OrDefault(settings.videoAdsSettings).notEnoughCurrencyVideoAd();
}

void NotEnoughPremiumDialog::OnStart() {
    BaseDialog::OnStart();
    if (additionalCloseBtn) {
        additionalCloseBtn->Clicked.Add(Bind<&NotEnoughPremiumDialog::OnCloseButtonClicked>(this));
    }
    if (!videoAdsUi) return;
    videoAdsUi->ShowAdClicked.Add(Bind<&NotEnoughPremiumDialog::OnVideoAdButtonClicked>(this));
}

void NotEnoughPremiumDialog::Populate(const CurrencyTemplate& currency) {
    if (dontHaveCurrency) {
        dontHaveCurrency->SetText(QZLang::Tran("not-enough", {{"currency", currency.name}}));
    }
    if (currencySym) currencySym->SetCurrency(&currency);
    if (videoAdsUi) videoAdsUi->Populate(VideoAd());
    // The ad is dereferenced only after CanWatch has accepted it.
    if (videoAdsHelper_->CanWatch(VideoAd())) {
        videoAdsHelper_->ShownRewardedVideoAdOffer(*VideoAd());
    }
}

// The session runs the video and pays for it, whatever becomes of the dialog.
void NotEnoughPremiumDialog::OnVideoAdButtonClicked() {
    // Asked again at the click, because the answer may have changed since Populate.
    if (!videoAdsHelper_->CanWatch(VideoAd())) return;
    isWatched_ = true;
    videoAdsHelper_->ShowRewardedVideo(*VideoAd());
}

void NotEnoughPremiumDialog::OnUpdate() {
    // Without isWatched_ the dialog would close at its first update, when no video runs yet. How
    // the video ended makes no difference here.
    if (!isWatched_ || videoAdsHelper_->IsRunning()) return;
    Close();
}

}  // namespace grindle
