/*
 * Answers from the stored record, the configured limits and the profile's clock whether the player
 * has another rewarded video, and counts those he has watched. The arithmetic is left to free
 * functions of the same names or their like, which get these three handed in.
 */
#include "meta/ads/player_video_ads.h"

#include <algorithm>

#include "config/meta/shop.h"
#include "config/rules/bonuses.h"
#include "foundation/logging/logger.h"
#include "meta/profile/player_profile.h"

namespace grindle {

const VideoAdsSettings& PlayerVideoAds::Settings() const {
    // It is static because a reference to it is returned.
    static const VideoAdsSettings none;
    const auto& settings = Profile().Config().Settings;
    return settings && settings->videoAdsSettings ? *settings->videoAdsSettings : none;
}

bool PlayerVideoAds::IsUnrestricted() const {
    return grindle::IsUnrestricted(Settings());
}

int PlayerVideoAds::GetViewsLeft() const {
    return grindle::GetViewsLeft(Settings(), Read(), UnixMsToDateTime(Profile().NowMs()));
}

std::chrono::milliseconds PlayerVideoAds::GetTimeToNextAvailability() const {
    // Started at 1000 with a duration of 500, this gives 300 at 1200, and 0 from 1500 on.
    const int64_t end = Read().restrictedViewsStartedMsecs + Settings().restrictionDurationMsecs;
    return std::chrono::milliseconds(std::max<int64_t>(end - Profile().NowMs(), 0));
}

void PlayerVideoAds::VideoAdWatched() {
    if (!CanWatch()) {
        Logger::Warn("Trying to mark a video ad as watched but shouldn't have been able to.");
        return;
    }
    CountVideoAdWatched(Settings(), Data(), UnixMsToDateTime(Profile().NowMs()));
}

void PlayerVideoAds::CorrectTimes(const ClockStep& step) {
    const int64_t started = Read().restrictedViewsStartedMsecs;
    if (started > 0) Data().restrictedViewsStartedMsecs = step.Correct(started);
}

}  // namespace grindle
