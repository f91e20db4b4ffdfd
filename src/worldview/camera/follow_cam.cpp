#include "worldview/camera/follow_cam.h"

#include "config/gameplay/controls.h"
#include "config/gameplay/gameplay_settings.h"
#include "engine/audio/audio_components.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "worldview/camera/follow_entity.h"
#include "worldview/camera/follow_payload.h"
#include "worldview/camera/free_movement_strategy.h"
#include "worldview/camera/instant_replay_strategy.h"
#include "worldview/camera/scene_yaw.h"
#include "worldview/replay/instant_replay_manager.h"
#include "worldview/views/entity_view.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {

FollowCam::FollowCam() = default;
FollowCam::~FollowCam() = default;

void FollowCam::Inject(Container& scope) {
    scope.Get(world_, hooks_);
    scope.Find(replays_);
}

void FollowCam::OnInjected() {
    state_.camera = Object().Get<Camera>();
    pictureLock_.StartedLock = [this] { state_.camera->SetEnabled(false); };
    pictureLock_.FullyReleased = [this] { state_.camera->SetEnabled(true); };
    followEntity_ = std::make_unique<FollowEntity>(state_, GetEngine(), world_->Setup.Gameplay);
    followPayload_ = std::make_unique<FollowPayload>(state_, GetEngine(), *world_);
    freeMovement_ = std::make_unique<FreeMovementStrategy>(state_, GetEngine(), *world_);
    if (replays_) {
        instantReplay_ = std::make_unique<InstantReplayStrategy>(state_, GetEngine(), *replays_);
    }
    SetStartingPreset();
    ears_ = &GetEngine().Create("ears", &Object());
    ears_->Add<AudioListener>();
}

// The strategies hold entities, which must go before their world.
void FollowCam::OnDestroy() {
    followEntity_ = nullptr;
    followPayload_ = nullptr;
    state_.following = nullptr;
}

std::shared_ptr<QZLockToken> FollowCam::GivePictureTo(const Camera& other) {
    std::shared_ptr<QZLockToken> token = pictureLock_.Retain();
    // A camera that had the picture before may still be on its way out.
    const Stage& stage = GetEngine().stage;
    for (Camera* camera = stage.MainCamera(); camera && camera != &other;
         camera = stage.MainCamera()) {
        camera->SetEnabled(false);
    }
    return token;
}

void FollowCam::SetStartingPreset() {
    const auto& presets = world_->Setup.Gameplay.cameraPresets;
    if (!presets.empty()) SetCameraPreset(*presets[0]);
}

void FollowCam::SetCameraPreset(const CameraPresetTemplate& preset) {
    const float yaw = SceneYaw(*world_, hooks_->UserOrSpectateTeam());
    state_.Pose().SetLocalRotation(
        FromEuler({preset.rotationX, yaw + preset.rotationY, preset.rotationZ}));
    state_.camera->lens.fieldOfView = preset.fov;
    state_.followDistance = preset.distanceToTarget;
    state_.minZoom = preset.freeCamMinZoom;
    state_.maxZoom = preset.freeCamMaxZoom;
}

void FollowCam::SetFollowingEntity(Entity& entity, float distance) {
    state_.following = entity;
    state_.followDistance = distance;
}

void FollowCam::OnLateUpdate() {
    if (HasNewHero()) {
        Switch(nullptr);
        state_.following = hooks_->UserEntity();
        SetStartingPreset();
    }
    Switch(ChooseStrategy());
    current_->Update();
    Listen();
}

// The listener is on the floor, so that whoever is nearest is heard best, but with left and right
// as the camera has them: where the hero is seen, or the one whom a replay is about; else where the
// camera looks.
void FollowCam::Listen() const {
    const EntityView* victim = replays_ ? replays_->ReplayingVictimEntityView() : nullptr;
    const EntityView* hero = victim ? victim : hooks_->UserEntityView();
    ears_->transform.SetPosition(hero ? hero->Position() : state_.Focus());
}

bool FollowCam::HasNewHero() const {
    if (replays_ && replays_->CurrentReplay()) return false;
    const Entity* hero = hooks_->UserEntity();
    const Entity* old = state_.following;
    const bool isGone = !old || old->NeedsRemoving || (old->HasBaseHealth() && old->IsDead());
    return hero && hero != old && hero->IsAlive() && isGone;
}

void FollowCam::Switch(CamStrategy* next) {
    if (next == current_) return;
    if (current_) current_->End();
    current_ = next;
    if (current_) current_->Start();
}

CamStrategy* FollowCam::ChooseStrategy() {
    if (instantReplay_ && instantReplay_->ShouldBeActive()) return instantReplay_.get();
    if (followPayload_->ShouldBeActive()) return followPayload_.get();
    if (ShouldFollow()) return followEntity_.get();
    return freeMovement_.get();
}

// The camera stays a moment with a hero that has died.
bool FollowCam::ShouldFollow() {
    constexpr float kStays = 0.5f;
    const Entity* followed = state_.following;
    if (!followed) return false;
    const bool lives = followed->IsAlive() || !followed->HasBaseHealth();
    secondsSinceDeath_ = lives ? 0 : secondsSinceDeath_ + GetEngine().time.delta;
    return secondsSinceDeath_ < kStays;
}

}  // namespace grindle
