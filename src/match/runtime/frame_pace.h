#pragma once

#include "engine/frame/frame_time.h"
#include "engine/objects/component.h"

namespace grindle {

class DetectedLatencyIssue;
class GameWorld;
class IMultiplayerMatchmaking;
class WorldView;

// Keeps the picture and the frames of the match together. Between two frames the views run ahead,
// so that they move as smoothly as the picture. When frames are late, the game's clock slows down:
// players see a slow match rather than one that stops and jumps. A match that is not seen needs
// none of this.
class FramePace : public Component {
  public:
    void Inject(Container& scope) override;
    void OnUpdate() override;

    // How fast the game's clock runs with the last frame that many seconds ago.
    static float ScaleForLag(float lag);

  private:
    bool DependsOnNetwork() const;
    void SetClock(float scale);

    GameWorld* world_ = nullptr;
    WorldView* worldView_ = nullptr;
    IMultiplayerMatchmaking* multiplayer_ = nullptr;
    DetectedLatencyIssue* latencyIssue_ = nullptr;
    FrameTime::ScaleRequest slowdown_;
};

}  // namespace grindle
