#pragma once

#include <optional>

#include "worldview/camera/cam_state.h"

namespace grindle {

class Engine;
class EntityView;
class InstantReplayManager;

// Circles slowly around the two whom a replay is about. Afterwards the camera is where it was.
class InstantReplayStrategy : public CamStrategy {
  public:
    InstantReplayStrategy(CamState& state, const Engine& engine,
                          const InstantReplayManager& replays);

    bool ShouldBeActive() const;
    void Start() override;
    void End() override;
    void Update() override;

  private:
    struct Target {
        glm::vec3 focus;
        float distance;
    };
    std::optional<Target> FindTarget() const;

    CamState& state_;
    const Engine& engine_;
    const InstantReplayManager& replays_;
    glm::vec3 positionBefore_{0};
    glm::quat rotationBefore_{1, 0, 0, 0};
    float fieldOfViewBefore_ = 0;
    float yaw_ = 0;
    bool isThere_ = false;  // the camera glides from then on
};

}  // namespace grindle
