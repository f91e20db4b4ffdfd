#include "worldview/camera/follow_entity.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "config/gameplay/controls.h"
#include "config/gameplay/gameplay_settings.h"
#include "engine/frame/engine.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/entities/entity_character_input.h"
#include "simulation/entities/entity_position.h"
#include "worldview/camera/move_towards.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {

namespace {

Curve ToCurve(const AnimationCurveTO* drawn) {
    Curve curve;
    if (!drawn) return curve;
    const auto wrap = [](int mode) { return static_cast<CurveWrap>(std::clamp(mode, 0, 2)); };
    curve.before = wrap(drawn->preWrapMode);
    curve.after = wrap(drawn->postWrapMode);
    for (const auto& key : drawn->keyFrames) {
        curve.Add({key->time, key->value, key->inTangent, key->outTangent});
    }
    return curve;
}

glm::vec3 Flat(glm::vec3 direction) {
    const glm::vec3 flat(direction.x, 0, direction.z);
    return glm::length(flat) > 0 ? glm::normalize(flat) : flat;
}

constexpr float kRaised = 1;  // how much higher the camera is than its distance puts it

// The camera leads farthest up the screen, and least down.
float Reach(float back, float ahead, glm::vec3 direction, glm::vec3 up) {
    return glm::mix(back, ahead, (glm::dot(up, direction) + 1) / 2);
}

}  // namespace

FollowEntity::FollowEntity(CamState& state, Engine& engine, const GameplaySettings& settings)
    : state_(state),
      engine_(engine),
      settings_(settings.cameraPositioningSettings.Get()),
      shake_(engine.time) {
    if (!settings_) return;
    paceStanding_ = ToCurve(settings_->moveTowardsAmountNoMovement.Get());
    paceMoving_ = ToCurve(settings_->moveTowardsAmountMoving.Get());
    paceAiming_ = ToCurve(settings_->moveTowardsAmountAiming.Get());
}

void FollowEntity::Start() {
    if (look_ && look_->team == state_.following->Team()) {
        state_.Pose().SetLocalRotation(look_->rotation);
        state_.camera->lens.fieldOfView = look_->fieldOfView;
        state_.followDistance = look_->distance;
    }
    offset_ = {0, 0, 0};
    start_ = engine_.time.game;
    lastPosition_ = HeroPosition();
    shaken_ = {0, 0, 0};
    shake_.Follow(state_.following);
}

void FollowEntity::End() {
    const int team = state_.following->Team();
    if (!look_ || look_->team != team) {
        look_ = {team, state_.Pose().Local().rotation, state_.camera->lens.fieldOfView,
                 state_.followDistance};
    }
    shake_.Follow(nullptr);
}

void FollowEntity::Update() {
    constexpr float kAhead = 1.5f;
    const glm::vec3 position = HeroPosition();
    const glm::vec3 moved = position - std::exchange(lastPosition_, position);
    if (!engine_.input.usesFingers) {
        const glm::vec3 before = state_.Pose().Position() - shaken_ + moved;
        return Move(glm::mix(before, position + AboveTheMiddle(), Smoothing()));
    }
    if (settings_) MoveOffset(NextLead(moved));

    const glm::vec3 forward = state_.Pose().Forward();
    const glm::vec3 focus = position + offset_ + Flat(forward) * kAhead;
    const glm::vec3 target = focus - forward * Distance() + glm::vec3(0, kRaised, 0);
    Move(glm::mix(state_.Pose().Position(), target, Smoothing()));
}

void FollowEntity::Move(glm::vec3 position) {
    shaken_ = shake_.Offset();
    state_.Pose().SetPosition(position + shaken_);
}

// The camera does not lead a hero who aims with a pointer, as that means a place in the picture: he
// stands in the middle, as far from the lower edge as he can shoot.
glm::vec3 FollowEntity::AboveTheMiddle() const {
    constexpr float kFlattest = 0.2f;  // the flattest sight, at which the horizon could be seen
    constexpr float kBelow = 0.4f;     // of the ground that is seen; words stand over his head
    const glm::vec3 forward = state_.Pose().Forward();
    const float down = std::asin(-forward.y);
    const float half = glm::radians(state_.camera->lens.fieldOfView) / 2;
    const float height = Distance() * -forward.y + kRaised;
    const auto seenAt = [&](float angle) { return height / std::tan(std::max(angle, kFlattest)); };
    const float middle = glm::mix(seenAt(down + half), seenAt(down - half), kBelow);
    return glm::vec3(0, height, 0) - Flat(forward) * middle;
}

FollowEntity::Lead FollowEntity::NextLead(glm::vec3 moved) const {
    const glm::vec3 up = Flat(state_.Pose().Forward());
    if (IsAiming()) {
        const glm::vec3 aim = AimDirection();
        const float distance =
            Reach(settings_->aimingBackTargetDistance, settings_->aimingTargetDistance, aim, up);
        return {aim * distance, distance, &paceAiming_};
    }
    if (glm::length(moved) > settings_->movementMagnitudeThreshold) {
        const glm::vec3 way = glm::normalize(moved);
        const float distance = Reach(settings_->movementBackTargetDistance,
                                     settings_->movementTargetDistance, way, up);
        return {way * distance, distance, &paceMoving_};
    }
    return {{0, 0, 0}, settings_->movementTargetDistance, &paceStanding_};
}

void FollowEntity::MoveOffset(const Lead& lead) {
    if (lead.distance == 0) return;
    const float gap = glm::length(lead.offset - offset_);
    const float speed = lead.pace->At(gap / lead.distance);
    offset_ = MoveTowards(offset_, lead.offset, speed * engine_.time.delta);
}

bool FollowEntity::IsAiming() const {
    return state_.following->Abilities->ActiveAimingWeapon() != WeaponTypeAssignment::None;
}

glm::vec3 FollowEntity::HeroPosition() const {
    return WorldViewUtils::ToVector3XZ(state_.following->Positioning->ViewPredictedPosition);
}

glm::vec3 FollowEntity::AimDirection() const {
    const Entity& hero = *state_.following;
    if (!hero.ControlInput) return WorldViewUtils::ToVector3XZ(hero.Facing());
    return Flat(WorldViewUtils::ToVector3XZ(hero.ControlInput->UserInputAim()));
}

// On a tall screen the camera stands farther away, so that as much is seen to both sides. On a very
// wide one it comes near, but only where it leads the hero: else nobody above and below would be
// seen in time.
float FollowEntity::Distance() const {
    constexpr float kLeastHeight = 0.76f;  // height for each unit of width
    const glm::vec2 screen = engine_.stage.screen.size;
    const float height = screen.y / screen.x;
    const bool leads = engine_.input.usesFingers;
    return state_.followDistance *
           glm::mix(1.0f, leads ? height : std::max(height, kLeastHeight), 0.5f);
}

// The camera jumps to a new hero, and glides from then on.
bool FollowEntity::IsNew() const {
    constexpr double kJumps = 0.5;
    return engine_.time.game - start_ < kJumps;
}

float FollowEntity::Smoothing() const {
    if (!settings_ || IsNew()) return 1;
    return IsAiming() ? settings_->positionLerpAiming : settings_->positionLerp;
}

}  // namespace grindle
