#pragma once

#include <chrono>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "foundation/core/live.h"
#include "foundation/routines/tasklets.h"
#include "meta/ads/video_ads.h"

namespace grindle {

class CharArray;
class Container;
class MetaUi;
class UserProfile;
struct VideoAdTemplate;

// Plays videos for a reward, one at a time, over a cover. The session pays for them, so the screen
// that has asked for one may be gone when it ends.
class VideoAdsHelper : public Live {
  public:
    // A video that has not ended for so long is not expected to end any more.
    static constexpr std::chrono::minutes kLongestVideo{3};

    void Inject(Container& scope);

    // Whether there is a service that has something to show.
    bool IsReady() const;
    // Whether the player can watch the video now. Buttons ask this; null cannot be watched.
    bool CanWatch(const VideoAdTemplate* ad) const;
    void ShowRewardedVideo(const VideoAdTemplate& ad);
    bool IsRunning() const;

    // Reports that the button for a video has been shown.
    void ShownRewardedVideoAdOffer(const VideoAdTemplate& ad) const { Report("ad.offer", ad); }
    // Appends how many videos are left, and when there are more; nothing when there is no limit.
    void GetTimeToNext(CharArray& text) const;

    // For developers: whether the service is said to have a video.
    std::optional<bool> DebugReady;

  private:
    Routine GiveUpAfterLongest();
    void OnEnded(const VideoAdTemplate& ad, VideoAdCompleteStatus status);
    void Report(std::string_view event, const VideoAdTemplate& ad) const;

    UserProfile* user_ = nullptr;
    MetaUi* ui_ = nullptr;
    IVideoAds* videoAds_ = nullptr;
    std::string viewsLeftText_;  // asked for in every frame
    std::string moreViewsText_;
    ITaskletRunner* tasklets_ = nullptr;
    std::shared_ptr<const int64_t> startedMs_;  // of the one that runs
    std::shared_ptr<void> cover_;
};

}  // namespace grindle
