#pragma once

#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>

#include "engine/objects/component.h"

namespace grindle {

class GameWorld;
struct CameraPresetTemplate;
class WorldScenoHooks;

// Looks at the user's hero, a little ahead of it, from where the preset says. Without a hero it
// stays, and who only watches sees the middle.
class FollowCam : public Component {
  public:
    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnLateUpdate() override;

  private:
    void SetCameraPreset(const CameraPresetTemplate* preset);

    GameWorld* world_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
    glm::vec3 focus_{0};
    float followDistance_ = 0;
    bool hasFollowed_ = false;
};

}  // namespace grindle
