/*
 * Runs a rewarded video from the tap to the payment. ShowRewardedVideo checks, reports the start,
 * raises the cover and hands the service a callback; the callback leads to OnEnded, which drops
 * the cover and pays if the video was finished. startedMs_ is the shared mark of the current run:
 * the callback, the timeout and IsRunning all go by it.
 */
#include "meta/ads/video_ads_helper.h"

#include <cstdlib>

#include "config/meta/shop.h"
#include "config/root/settings.h"
#include "config/rules/money.h"
#include "engine/container/container.h"
#include "foundation/text/char_replacer.h"
#include "foundation/text/qz_lang.h"
#include "meta/ads/player_video_ads.h"
#include "meta/economy/rewards_system.h"
#include "meta/meta_ui.h"
#include "meta/profile/user_profile.h"

namespace grindle {
namespace {

// The settings for videos; null where the game's data wants none.
const VideoAdsSettings* SettingsOf(const PlayerProfile& profile) {
    const auto& settings = profile.Config().Settings;
    const VideoAdsSettings* videos = settings ? settings->videoAdsSettings.Get() : nullptr;
    return videos && videos->enabled ? videos : nullptr;
}

std::string ZoneOf(const PlayerProfile& profile) {
    const VideoAdsSettings* settings = SettingsOf(profile);
    return settings ? settings->rewardedZone : "";
}

}  // namespace

void VideoAdsHelper::Inject(Container& scope) {
    scope.Get(user_, ui_, tasklets_);
    // The service may be absent, so videoAds_ is tested before it is used.
    scope.Find(videoAds_);
    viewsLeftText_ = QZLang::Tran("video-ads-left", "([Remaining] Remaining)");
    moreViewsText_ = QZLang::Tran("video-ads-more", "Refreshes in [TimeLeft]");
}

bool VideoAdsHelper::IsRunning() const {
    const auto longest = std::chrono::milliseconds(kLongestVideo).count();
    // The distance is taken both ways, so a clock that was set far back cannot leave a video
    // running for hours.
    return startedMs_ && std::abs(user_->Profile.NowMs() - *startedMs_) < longest;
}

bool VideoAdsHelper::IsReady() const {
    // A value in DebugReady wins over everything else, even over a missing service.
    return DebugReady.value_or(videoAds_ && SettingsOf(user_->Profile) &&
                               videoAds_->IsRewardedVideoReady());
}

bool VideoAdsHelper::CanWatch(const VideoAdTemplate* ad) const {
    return ad && Exists(ad->reward.Get()) && IsReady() && !IsRunning() &&
           user_->Profile.VideoAds.CanWatch();
}

// The callback keeps a reference to the template, so ad has to live until the video ends.
void VideoAdsHelper::ShowRewardedVideo(const VideoAdTemplate& ad) {
    if (!CanWatch(&ad)) return;
    Report("ad.start", ad);
    // Reached when DebugReady says yes without a service. Neither the run nor the cover has been
    // set up yet, so nothing is left behind.
    if (!videoAds_) return OnEnded(ad, VideoAdCompleteStatus::Failed);
    // Each run gets an object of its own. Runs are compared by pointer, so two that began in the
    // same millisecond still differ.
    startedMs_ = std::make_shared<const int64_t>(user_->Profile.NowMs());
    cover_ = ui_->Cover();
    tasklets_->StartTasklet(GiveUpAfterLongest());
    // A video is only paid if it is the last one that was begun, and once.
    videoAds_->ShowRewardedVideo(
        ZoneOf(user_->Profile), user_->Profile.Varnel(),
        [self = Weak(this), run = startedMs_, &ad](VideoAdCompleteStatus status) {
            // After the first call startedMs_ is null, and after a newer start it points
            // elsewhere; both make this call end here.
            if (!self || self->startedMs_ != run) return;
            self->startedMs_ = nullptr;
            self->OnEnded(ad, status);
        });
}

// Must be started after startedMs_ is set, because it copies the mark. It takes away just the
// cover and leaves the mark, so a video that finishes late is still paid unless another has begun.
Routine VideoAdsHelper::GiveUpAfterLongest() {
    const Weak<VideoAdsHelper> self(this);
    const auto run = startedMs_;
    co_await RealSeconds{std::chrono::duration<double>(kLongestVideo).count()};
    if (self && startedMs_ == run) cover_ = nullptr;
}

void VideoAdsHelper::OnEnded(const VideoAdTemplate& ad, VideoAdCompleteStatus status) {
    cover_ = nullptr;  // or nobody would see what comes now
    if (status == VideoAdCompleteStatus::Failed) {
        ui_->Tell({"",
                   QZLang::Tran("video-ad-failed",
                                "There was a problem playing the VideoAd. Please try again later."),
                   QZLang::Tran("button-ok", "OK")});
    }
    if (status != VideoAdCompleteStatus::Finished) return;
    PlayerProfile& profile = user_->Profile;
    const auto rewards = std::make_shared<RewardingGroup>(profile);
    RewardsSystem::RewardMoney(*ad.reward, nullptr, *rewards);
    // Counted before the report below, so the number of remaining views in "ad.complete" is read
    // after this video, while "ad.start" reads it before.
    profile.VideoAds.VideoAdWatched();
    rewards->Finish("ad");
    Report("ad.complete", ad);
    ui_->ShowReward(rewards);
}

void VideoAdsHelper::Report(std::string_view event, const VideoAdTemplate& ad) const {
    PlayerProfile& profile = user_->Profile;
    const CurrencyTemplate* currency = ad.reward ? ad.reward->currency() : nullptr;
    // A video without a reward currency is not reported at all.
    if (!currency) return;
    profile.AnalyticalEvent.Dispatch(
        AnalyticEvent(event)
            .AddToAttribute("ad_format", ZoneOf(profile))
            .AddToAttribute("ad_remaining", profile.VideoAds.GetViewsLeft())
            .AddToAttribute("ig_item", currency->idLabel)
            .AddToAttribute("ig_item_group", "rewardedVideoAd")
            .AddToAttribute("ig_item_quantity", ad.reward->amount));
}

void VideoAdsHelper::GetTimeToNext(CharArray& text) const {
    const PlayerVideoAds& views = user_->Profile.VideoAds;
    if (views.IsUnrestricted()) return;
    const auto& settings = *user_->Profile.Config().Settings->videoAdsSettings;
    // With a limit of 5 and 5 left there is nothing to wait for, and one line is written. With 3
    // left the second line tells the time as well.
    const bool areAllLeft = views.GetViewsLeft() == settings.restrictionAmount;
    CharReplacer& values = CharReplacer::CleanShared().Bind("Remaining", views.GetViewsLeft());
    if (!areAllLeft) values.Bind("TimeLeft", views.GetTimeToNextAvailability());
    WriteReplaced(text, viewsLeftText_, values);
    if (areAllLeft) return;
    text.Write("\n");
    WriteReplaced(text, moreViewsText_, values);
}

}  // namespace grindle
