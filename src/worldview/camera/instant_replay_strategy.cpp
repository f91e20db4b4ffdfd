/*
 * Keeps the camera on the middle between the victim and the killer of a replay and turns it a
 * little in each frame. Start saves position, rotation and field of view and End puts them back,
 * so End must not run without a Start. ShouldBeActive has to hold before Start, which reads the
 * current replay unchecked.
 */
#include "worldview/camera/instant_replay_strategy.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "config/gameplay/gameplay_settings.h"
#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "worldview/camera/scene_yaw.h"
#include "worldview/camera/wide_view.h"
#include "worldview/replay/instant_replay_manager.h"
#include "worldview/views/entity_view.h"

namespace grindle {

InstantReplayStrategy::InstantReplayStrategy(CamState& state, const Engine& engine,
                                             const InstantReplayManager& replays)
    : state_(state), engine_(engine), replays_(replays) {}

bool InstantReplayStrategy::ShouldBeActive() const {
    return replays_.CurrentReplay();
}

void InstantReplayStrategy::Start() {
    positionBefore_ = state_.Pose().Position();
    rotationBefore_ = state_.Pose().Rotation();
    fieldOfViewBefore_ = state_.camera->lens.fieldOfView;
    const Entity& victim = *replays_.CurrentReplay()->VictimEntity;
    yaw_ = SceneYaw(*victim.World, victim.Team());
    isThere_ = false;
}

void InstantReplayStrategy::End() {
    state_.Pose().SetPose(positionBefore_, rotationBefore_);
    state_.camera->lens.fieldOfView = fieldOfViewBefore_;
}

void InstantReplayStrategy::Update() {
    constexpr float kSpeed = 10;
    const auto target = FindTarget();
    // Until a first target is found isThere_ stays false, so the camera jumps to it however late
    // it comes.
    if (!target) return;
    // Worked out from the saved value, since widening the current one would add up from frame to
    // frame in a tall window.
    state_.camera->lens.fieldOfView = WideView(fieldOfViewBefore_, engine_.stage.screen.size);
    const InstantReplayTemplate& look = replays_.ReplayTemplate();
    // After the first jump, a frame of 0.02 closes a fifth of the gap.
    const float part = isThere_ ? std::min(1.0f, kSpeed * engine_.time.delta) : 1;
    const glm::vec3 focus = glm::mix(state_.Focus(), target->focus, part);
    state_.Pose().SetRotation(FromEuler({look.camRotationX, look.camRotationY + yaw_, 0}));
    // The rotation has to be set before, as the camera backs away along the new forward direction.
    state_.Pose().SetPosition(focus - state_.Pose().Forward() * target->distance);
    yaw_ += look.camConstRotationSpeed * engine_.time.delta;
    isThere_ = true;
}

// Victim and killer both have to be in the picture.
std::optional<InstantReplayStrategy::Target> InstantReplayStrategy::FindTarget() const {
    constexpr float kAround = 5;
    const EntityView* victim = replays_.ReplayingVictimEntityView();
    const EntityView* killer = replays_.ReplayingKillerEntityView();
    // If one view is missing the other stands for both, and the distance is then the template's
    // alone.
    if (!victim) victim = killer;
    if (!victim) return std::nullopt;
    if (!killer) killer = victim;
    const auto flat = [](const EntityView& view) { return view.Position() * glm::vec3(1, 0, 1); };
    const glm::vec3 from = flat(*victim);
    const glm::vec3 to = flat(*killer);
    // Two who stand 12 apart ask for a distance of 17, which counts if camDistance is less.
    const float apart = victim == killer ? 0 : glm::distance(from, to) + kAround;
    return Target{(from + to) / 2.0f, std::max(replays_.ReplayTemplate().camDistance, apart)};
}

}  // namespace grindle
