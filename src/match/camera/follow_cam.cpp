#include "match/camera/follow_cam.h"

#include <algorithm>
#include <cmath>

#include "config/gameplay/gameplay_settings.h"
#include "engine/audio/audio_components.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "engine/render/stage/camera.h"
#include "match/runtime/world_sceno_hooks.h"
#include "match/runtime/world_view_utils.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_position.h"

namespace grindle {

void FollowCam::Inject(Container& scope) {
    scope.Get(world_, hooks_);
}

void FollowCam::OnInjected() {
    const auto& presets = world_->Setup.Gameplay.cameraPresets;
    SetCameraPreset(presets.empty() ? nullptr : presets[0].Get());
    // What it looks at is what is heard best.
    SceneObject& ears = GetEngine().Create("ears", &Object());
    ears.transform.SetLocalPosition({0, 0, followDistance_});
    ears.Add<AudioListener>();
}

void FollowCam::SetCameraPreset(const CameraPresetTemplate* preset) {
    if (!preset) return;
    Object().transform.SetRotation(
        FromEuler({preset->rotationX, preset->rotationY, preset->rotationZ}));
    Object().Get<Camera>()->lens.fieldOfView = preset->fov;
    followDistance_ = preset->distanceToTarget;
}

void FollowCam::OnLateUpdate() {
    constexpr float kAhead = 2.2f;
    constexpr float kFollowSpeed = 7;
    const Entity* hero = hooks_->UserEntity();
    if (hero && hero->IsAlive()) {
        const glm::vec3 aim = WorldViewUtils::ToVector3XZ(hero->Facing());
        const glm::vec3 target =
            WorldViewUtils::ToVector3XZ(hero->Positioning->ViewPredictedPosition) + aim * kAhead;
        const float part = std::min(1.0f, kFollowSpeed * GetEngine().time.realDelta);
        focus_ = hasFollowed_ ? focus_ + (target - focus_) * part : target;
        hasFollowed_ = true;
    }
    Transform& transform = Object().transform;
    transform.SetPosition(focus_ - transform.Forward() * followDistance_);
}

}  // namespace grindle
