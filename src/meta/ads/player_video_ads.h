#pragma once

#include <chrono>

#include "meta/profile/player_component.h"

namespace grindle {

struct VideoAdsSettings;

// How many videos the player may still watch for a reward. The first one starts a stretch of time
// with so many, and after it there are as many again.
class PlayerVideoAds : public AbstractPlayerTOComponent<&PlayerProfileTO::videoAds> {
  public:
    bool IsUnrestricted() const;
    int GetViewsLeft() const;
    bool CanWatch() const { return IsUnrestricted() || GetViewsLeft() > 0; }
    std::chrono::milliseconds GetTimeToNextAvailability() const;
    // Counts a video that was watched, if there was one left.
    void VideoAdWatched();

    void CorrectTimes(const ClockStep& step) override;

  private:
    const VideoAdsSettings& Settings() const;
};

}  // namespace grindle
