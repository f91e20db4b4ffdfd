#pragma once

#include <functional>
#include <string>

namespace grindle {

enum class VideoAdCompleteStatus { Failed, Skipped, Finished };

// A service that plays videos in front of the game. A platform without one binds none, and then no
// videos are offered.
class IVideoAds {
  public:
    virtual ~IVideoAds() = default;
    virtual bool IsRewardedVideoReady() const = 0;
    // How a video ended; told at some time, or never. The service knows the player by his account.
    using Ended = std::function<void(VideoAdCompleteStatus)>;
    virtual void ShowRewardedVideo(const std::string& zone, const std::string& playerId,
                                   Ended ended) = 0;
};

}  // namespace grindle
