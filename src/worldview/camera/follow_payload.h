#pragma once

#include "worldview/camera/cam_state.h"
#include "worldview/camera/screen_shake.h"

namespace grindle {

class Engine;
class GameWorld;
class LevelPayloadManager;

// Shows the cart after each score, and at the end of the match.
class FollowPayload : public CamStrategy {
  public:
    FollowPayload(CamState& state, Engine& engine, const GameWorld& world);

    bool ShouldBeActive() const;
    void Start() override;
    void End() override { shake_.Follow(nullptr); }
    void Update() override;

  private:
    CamState& state_;
    Engine& engine_;
    const GameWorld& world_;
    const LevelPayloadManager* manager_;
    Ref<Entity> payload_;
    ScreenShake shake_;
};

}  // namespace grindle
