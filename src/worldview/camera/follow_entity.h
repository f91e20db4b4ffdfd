#pragma once

#include <optional>

#include "engine/curves/curve.h"
#include "worldview/camera/cam_state.h"
#include "worldview/camera/screen_shake.h"

namespace grindle {

class Engine;
struct AnimationCurveTO;
struct CameraPositioningTemplate;
struct GameplaySettings;

// The camera of normal play: keeps a hero in the picture. For thumbs it leads him in the direction
// in which he walks or aims; who plays with keys and mouse has him in its middle.
class FollowEntity : public CamStrategy {
  public:
    FollowEntity(CamState& state, Engine& engine, const GameplaySettings& settings);

    void Start() override;
    void End() override;
    void Update() override;

  private:
    // Where the camera wants to look, seen from the hero, and how fast it gets there.
    struct Lead {
        glm::vec3 offset{0};
        float distance = 0;
        const Curve* pace = nullptr;
    };
    Lead NextLead(glm::vec3 moved) const;
    void MoveOffset(const Lead& lead);
    bool IsAiming() const;
    glm::vec3 HeroPosition() const;
    glm::vec3 AimDirection() const;
    float Distance() const;
    bool IsNew() const;
    float Smoothing() const;
    glm::vec3 AboveTheMiddle() const;
    void Move(glm::vec3 position);

    CamState& state_;
    Engine& engine_;
    const CameraPositioningTemplate* settings_;
    Curve paceStanding_;
    Curve paceMoving_;
    Curve paceAiming_;
    ScreenShake shake_;
    glm::vec3 shaken_{0};
    double start_ = 0;
    glm::vec3 offset_{0};
    glm::vec3 lastPosition_{0};

    // How the player likes to see the match, kept from hero to hero on the same side.
    struct Look {
        int team;
        glm::quat rotation;
        float fieldOfView;
        float distance;
    };
    std::optional<Look> look_;
};

}  // namespace grindle
