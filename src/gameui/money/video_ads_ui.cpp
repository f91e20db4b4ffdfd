/*
 * Shows a video's reward and whether it can be watched now. Populate sets the reward, the
 * description and the readiness once. The restrictions are worked out there too, and again at each
 * update, so the time to the next video keeps moving.
 */
#include "gameui/money/video_ads_ui.h"

#include "app/config/config_extensions.h"
#include "config/meta/shop.h"
#include "config/rules/money.h"
#include "engine/container/container.h"
#include "foundation/text/char_array.h"
#include "meta/ads/video_ads_helper.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void VideoAdsUi::Inject(Container& scope) {
    scope.Get(videoAdsHelper_);
}

void VideoAdsUi::OnStart() {
    if (watchBtn) watchBtn->Clicked.Add(Bind<&VideoAdsUi::OnWatchClicked>(this));
}

void VideoAdsUi::Populate(const VideoAdTemplate* videoAd) {
    // Kept because UpdateRestrictions asks about it again later.
    videoAd_ = videoAd;
    // Covers a null ad as well, so the reward below is dereferenced only if there is one.
    const bool pays = videoAd && Exists(videoAd->reward.Get());
    SetActiveIfExists(rewardSymbol, pays);
    SetActiveIfExists(descriptionTxt, pays);
    if (pays && rewardSymbol) rewardSymbol->Set(*videoAd->reward);
    if (descriptionTxt) {
        descriptionTxt->SetText(ConfigExtensions::DescriptionFormatted(videoAd));
    }
    const bool isReady = pays && videoAdsHelper_->IsReady();
    SetAllActive(isReady, readyGos);
    SetAllActive(!isReady, notReadyGos);
    UpdateRestrictions();
}

void VideoAdsUi::UpdateRestrictions() const {
    const bool canWatch = videoAdsHelper_->CanWatch(videoAd_);
    SetAllActive(canWatch, canWatchGos);
    SetAllActive(!canWatch, cannotWatchGos);
    if (!restrictionTxt) return;
    // The buffer is shared, so it is filled and handed to the label at once.
    CharArray& text = CharArray::CleanShared();
    videoAdsHelper_->GetTimeToNext(text);
    restrictionTxt->SetText(text.View());
}

}  // namespace grindle
