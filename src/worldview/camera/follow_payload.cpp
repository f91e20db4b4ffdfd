/*
 * Glides the view towards the level's payload entity and shakes along with it. ShouldBeActive has
 * to hold before Start, which reads the manager without a check, and Update needs the entity that
 * Start has stored.
 */
#include "worldview/camera/follow_payload.h"

#include <algorithm>
#include <glm/common.hpp>

#include "engine/frame/engine.h"
#include "simulation/core/world.h"
#include "simulation/level/level_payload_manager.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {

FollowPayload::FollowPayload(CamState& state, Engine& engine, const GameWorld& world)
    : state_(state),
      engine_(engine),
      world_(world),
      manager_(world.FindComponent<LevelPayloadManager>()),
      shake_(engine.time) {}

bool FollowPayload::ShouldBeActive() const {
    return manager_ && (world_.HasEnded() || manager_->IsWaitingForReset());
}

void FollowPayload::Start() {
    payload_ = manager_->KartControlZone().entity;
    shake_.Follow(payload_);
}

void FollowPayload::Update() {
    constexpr float kSpeed = 5;
    const glm::vec3 target = WorldViewUtils::ToVector3XZ(payload_->Position());
    // A frame of 0.02 covers a tenth of the gap; the cap keeps one longer than 0.2 from going past
    // the target.
    const float part = std::min(1.0f, kSpeed * engine_.time.realDelta);
    const glm::vec3 focus = glm::mix(state_.Focus(), target, part);
    state_.Pose().SetPosition(focus - state_.Pose().Forward() * state_.followDistance +
                              shake_.Offset());
}

}  // namespace grindle
