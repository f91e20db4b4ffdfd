#include "match/camera/follow_cam.h"

#include "config/gameplay/controls.h"
#include "config/gameplay/gameplay_settings.h"
#include "engine/audio/audio_components.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "match/camera/follow_entity.h"
#include "match/camera/follow_payload.h"
#include "match/runtime/world_sceno_hooks.h"
#include "match/views/entity_view.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/level/world_layout.h"

namespace grindle {

FollowCam::FollowCam() = default;
FollowCam::~FollowCam() = default;

void FollowCam::Inject(Container& scope) {
    scope.Get(world_, hooks_);
}

void FollowCam::OnInjected() {
    state_.camera = Object().Get<Camera>();
    followEntity_ = std::make_unique<FollowEntity>(state_, GetEngine(), world_->Setup.Gameplay);
    followPayload_ = std::make_unique<FollowPayload>(state_, GetEngine(), *world_);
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

void FollowCam::SetStartingPreset() {
    const auto& presets = world_->Setup.Gameplay.cameraPresets;
    if (!presets.empty()) SetCameraPreset(*presets[0]);
}

void FollowCam::SetCameraPreset(const CameraPresetTemplate& preset) {
    state_.Pose().SetLocalRotation(
        FromEuler({preset.rotationX, SceneYaw() + preset.rotationY, preset.rotationZ}));
    state_.camera->lens.fieldOfView = preset.fov;
    state_.followDistance = preset.distanceToTarget;
}

// Everybody sees their own side from the side that the arena says.
float FollowCam::SceneYaw() const {
    constexpr bool kSpawningNow = false;
    const CircleShape* spawn =
        world_->Layout->GetTeamSpawnPoint(hooks_->UserOrSpectateTeam(), kSpawningNow);
    return spawn ? spawn->TriggerRotation.FloatValue() : 0;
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
    if (current_) current_->Update();
    Listen();
}

// Where the hero is seen, so that whoever is nearest is heard best, but with left and right as the
// camera has them.
void FollowCam::Listen() const {
    const EntityView* hero = hooks_->UserEntityView();
    ears_->transform.SetPosition(hero ? hero->Position() : Object().transform.Position());
}

bool FollowCam::HasNewHero() const {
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
    if (followPayload_->ShouldBeActive()) return followPayload_.get();
    return ShouldFollow() ? followEntity_.get() : nullptr;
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
