/*
 * Drives the animator of a hero's model: turns what the hero does into triggers, flags and speeds,
 * and corrects the pose after the animator has moved the bones. SetAnimator comes first, since
 * most calls do nothing without an animator. Requests such as a movement speed, a height or an
 * upper body turn are stored, and OnLateUpdate applies them once a frame. It first reads which
 * states the animator is in, because the twist of the upper body and the clearing of held flags
 * depend on them.
 */
#include "gameui/heroes/entity_skin_view_animator.h"

#include <algorithm>

#include "config/gameplay/abilities.h"
#include "config/gameplay/effects.h"
#include "config/gameplay/effects_movement.h"
#include "config/gameplay/emotes.h"
#include "engine/frame/engine.h"
#include "engine/math/approach.h"
#include "engine/math/rotation.h"
#include "foundation/logging/logger.h"
#include "foundation/utils/lists.h"

namespace grindle {
namespace {

constexpr uint32_t kReset = NameHash("RESET");
constexpr uint32_t kMoveForward = NameHash("moveForward");
constexpr uint32_t kIsDead = NameHash("isDead");
constexpr uint32_t kIsAiming = NameHash("isAiming");
constexpr uint32_t kIsAimingUltimate = NameHash("isAimingUltimate");
constexpr uint32_t kOnHit = NameHash("onHit");
constexpr uint32_t kOnUltimateFullBody = NameHash("onUltimateFullBody");
constexpr uint32_t kCanCancelFirePrimary = NameHash("canCancelFirePrimary");
constexpr uint32_t kComboCounter = NameHash("comboCounter");
constexpr uint32_t kSpawnStopsAfterWakeUp = NameHash("isCharacterSpawnStopsAfterWakeUp");

// Parameters of the poses, in the order of PoseMode.
constexpr uint32_t kPoses[] = {
    NameHash("isCharacterPosing"), NameHash("isMainMenu"), NameHash("isWeaponView"),
    NameHash("isCharacterSpawn"),  NameHash("isInGacha"),  NameHash("isWeaponThumbnail"),
};

// These name states, not parameters: ReadStates compares them with what the layers are playing.
constexpr uint32_t kUltimateComplete = NameHash("UltimateFullBodyComplete");
constexpr uint32_t kStandIdle = NameHash("StandIdle");
constexpr uint32_t kReload = NameHash("Reload");
constexpr uint32_t kAimStates[] = {NameHash("Aiming"), NameHash("StandAim"),
                                   NameHash("UltimateAim")};

// A first step that is long enough for a model to leave the pose that it was made in.
constexpr float kFirstStep = 0.1f;

}  // namespace

// --- Setting it up

void EntitySkinViewAnimator::SetAnimator(Animator& animator) {
    animator_ = &animator;
    animator.Rebind();
    animator.SetEnabled(true);
    animator.Object().transform.SetLocalPosition(glm::vec3(0));
    upperBodyBone_ = animator.Object().FindInChildren("bn_upper");
    upperBodyRotationY_.reset();
    isDead_ = false;
    // The flags were raised on the animator before, so they are forgotten here and not lowered on
    // the new one.
    pushPullFlag_ = abilityFlag_ = effectFlag_ = 0;
    height_ = 0;
    for (const auto& [name, clip] : varAnims_) animator.SetFloat(clip.speedParameter, 1);
    animator.SetTrigger(kReset);
    // Advances at once, so that the reset takes hold without waiting for a frame.
    UpdateAnimation(kFirstStep);
}

void EntitySkinViewAnimator::SetConfigSettings(const ConfigSettings& settings) {
    settings_ = settings;
    // Is lost without an animator, so SetAnimator has to come before this.
    SetBool(kCanCancelFirePrimary, settings.canCancelFirePrimary);
    for (const std::string& state : settings.lockableAnimationStates) {
        lockRotationStates_.insert(NameHash(state));
    }
}

void EntitySkinViewAnimator::UpdateAnimation(float seconds) {
    if (animator_ && animator_->Running()) animator_->Advance(seconds);
}

void EntitySkinViewAnimator::SetPoseMode(PoseMode mode) {
    // Sets each flag, so that the pose before is switched off along with the new one switched on.
    // The value of the mode is its index in kPoses, so the two orders must agree.
    for (size_t i = 0; i < std::size(kPoses); ++i) {
        SetBool(kPoses[i], mode == static_cast<PoseMode>(i));
    }
    UpdateAnimation(kFirstStep);
}

void EntitySkinViewAnimator::SetSpawnStopAfterWakeup(bool stops) {
    SetBool(kSpawnStopsAfterWakeUp, stops);
}

// Gives 0 when there is no such clip, which SetSpeed takes as a sign to leave it alone; a clip
// that exists counts as at least 0.1 seconds.
float EntitySkinViewAnimator::FindAnimationLength(std::string_view clip) const {
    constexpr float kShortest = 0.1f;
    const AnimatorController* moves = animator_ ? animator_->Controller().get() : nullptr;
    const AnimationClip* found = moves ? moves->FindClip(clip) : nullptr;
    return found ? std::max(kShortest, found->length) : 0;
}

void EntitySkinViewAnimator::AddVariableSpeedAnimation(const std::string& clip,
                                                       std::string_view speedParameter) {
    // The length is measured now and not again, so the animator needs its controller before this
    // call. A clip that is added too early keeps length 0 and its speed is never fitted.
    varAnims_[clip] = {NameHash(speedParameter), FindAnimationLength(clip)};
}

void EntitySkinViewAnimator::SetSpeed(const VariableSpeedAnim& clip, float actionSeconds) {
    constexpr float kFastest = 10;
    if (!animator_ || clip.length <= 0) return;
    // Fits the clip into the action: 2 seconds of clip in a 0.5 second action play at speed 4. For
    // a 0.1 second action, 0.1 * 10 is below 2, so the speed stops at 10. An action of 0 seconds
    // ends there too, which keeps the division from a zero.
    const bool isTooFast = actionSeconds * kFastest <= clip.length;
    animator_->SetFloat(clip.speedParameter, isTooFast ? kFastest : clip.length / actionSeconds);
}

void EntitySkinViewAnimator::SetVariableSpeed(const std::string& clip, float actionSeconds) {
    const auto found = varAnims_.find(clip);
    if (found != varAnims_.end()) SetSpeed(found->second, actionSeconds);
}

void EntitySkinViewAnimator::SetAllVariableSpeed(float actionSeconds) {
    for (const auto& [name, clip] : varAnims_) SetSpeed(clip, actionSeconds);
}

// --- What the hero does

void EntitySkinViewAnimator::SetBool(uint32_t parameter, bool value) {
    if (animator_) animator_->SetBool(parameter, value);
}

void EntitySkinViewAnimator::Trigger(const std::string& name) {
    if (!animator_ || name.empty()) return;
    if (Verbose) Logger::Log("Animation of", Object().name + ":", name);
    animator_->SetTrigger(name);
}

// Remembers the parameter by its hash, so that Clear can lower it later without the template that
// named it.
void EntitySkinViewAnimator::Raise(uint32_t& flag, const std::string& name) {
    if (!animator_ || name.empty()) return;
    flag = NameHash(name);
    SetBool(flag, true);
}

void EntitySkinViewAnimator::Clear(uint32_t& flag) {
    // Zero means that nothing is held; the exchange makes a second Clear do nothing.
    if (flag) SetBool(std::exchange(flag, 0), false);
}

void EntitySkinViewAnimator::SetWantsToAim(bool aims) {
    SetBool(kIsAiming, aims);
}

void EntitySkinViewAnimator::SetWantsToAimUltimate(bool aims) {
    if (settings_.hasUltimateAimingAnimation) SetBool(kIsAimingUltimate, aims);
}

void EntitySkinViewAnimator::SetMovementSpeed(float forward) {
    amountForwardDesired_ = forward;
    // Without a rate the speed applies at once; with one, OnLateUpdate moves towards it.
    if (moveTowardsForwardSpeed_ <= 0) amountForward_ = forward;
}

void EntitySkinViewAnimator::SetUpperBodyRotation(const glm::quat& rotation) {
    // A model that can twist just stores the turn, since the animator would overwrite a bone that
    // was set now; TwistUpperBody applies it later. Other models turn as a whole.
    if (settings_.supportsUpperbodyMovement) {
        upperBodyRotationY_ = ToEuler(rotation).y;
    } else {
        Object().transform.SetRotation(rotation);
    }
}

void EntitySkinViewAnimator::SetHit() {
    // A hit must not break into a state that locks the rotation; the answer is from the last
    // ReadStates.
    if (animator_ && !wantsToLockRotation_) animator_->SetTrigger(kOnHit);
}

void EntitySkinViewAnimator::SetDead(bool dead) {
    isDead_ = dead;
    SetBool(kIsDead, dead);
}

void EntitySkinViewAnimator::TriggerAbility(const AbilityTemplate& ability) {
    Trigger(ability.animationTrigger);
    Raise(abilityFlag_, ability.animationBool);
}

void EntitySkinViewAnimator::TriggerEmote(const EmoteTemplate& emote) {
    Trigger(emote.animationTrigger);
}

void EntitySkinViewAnimator::TriggerEffect(const EffectTemplate& effect) {
    Trigger(effect.animationTriggerForEffect);
    HoldEffect(effect);
}

void EntitySkinViewAnimator::HoldEffect(const EffectTemplate& effect) {
    Raise(effectFlag_, effect.animationBoolForEffect);
}

void EntitySkinViewAnimator::StopEffect(const EffectTemplate& effect) {
    if (!animator_ || effect.animationBoolForEffect.empty()) return;
    // An effect may have changed the pace of the clips, so they go back to normal speed.
    for (const auto& [name, clip] : varAnims_) animator_->SetFloat(clip.speedParameter, 1);
    const uint32_t flag = NameHash(effect.animationBoolForEffect);
    SetBool(flag, false);
    // Another effect may have raised its own flag since; that one stays remembered.
    if (effectFlag_ == flag) effectFlag_ = 0;
}

void EntitySkinViewAnimator::TriggerPushPull(const PushPullEffectTemplate& effect, bool start) {
    // Used as the name of a flag that is held, not as a trigger: it is raised at the start and
    // lowered at the end.
    const std::string& flag = effect.animationTrigger;
    if (start) return Raise(pushPullFlag_, flag);
    if (!flag.empty()) SetBool(NameHash(flag), false);
    // Lets Lift bring the model back down over the next frames.
    heightWanted_ = 0;
}

void EntitySkinViewAnimator::AbilityUsingChanged(const AbilityTemplate& ability, bool started,
                                                 bool isOverheated) {
    // When firing ends by overheating, the end move is left out, as AbilityOverheated has a
    // trigger of its own for that.
    if (!ability.continuousFireAnimations || (!started && isOverheated)) return;
    const ContinuousFireAnimationTemplate& moves = *ability.continuousFireAnimations;
    Trigger(started ? moves.usingStartAnimationTrigger : moves.usingEndAnimationTrigger);
}

void EntitySkinViewAnimator::AbilityOverheated(const AbilityTemplate& ability, bool started) {
    if (!ability.continuousFireAnimations) return;
    const ContinuousFireAnimationTemplate& moves = *ability.continuousFireAnimations;
    Trigger(started ? moves.overheatStartAnimationTrigger : moves.overheatEndAnimationTrigger);
}

// --- Every frame, after the animator has moved the bones

void EntitySkinViewAnimator::OnLateUpdate() {
    const float seconds = GetEngine().time.delta;
    if (moveTowardsForwardSpeed_ > 0) {
        amountForward_ =
            MoveTowards(amountForward_, amountForwardDesired_, moveTowardsForwardSpeed_ * seconds);
    }
    if (!animator_) return;
    // Comes before TwistUpperBody, which needs to know whether the hero is aiming in this frame.
    ReadStates();
    Lift(seconds);
    TwistUpperBody();
    animator_->SetFloat(kMoveForward, amountForward_);
    if (comboCounterQueued_) animator_->SetInteger(kComboCounter, *comboCounterQueued_);
    // Each queued count is sent once.
    comboCounterQueued_.reset();
}

// The animator's three layers are the whole body, the aim, and what the arms do meanwhile.
void EntitySkinViewAnimator::ReadStates() {
    constexpr size_t kLayers = 3;
    // With fewer layers the flags below keep their last values.
    if (animator_->Layers() < kLayers) return;
    const uint32_t states[kLayers] = {animator_->State(0), animator_->State(1),
                                      animator_->State(2)};
    wantsToLockRotation_ =
        lockRotationStates_.contains(states[0]) || lockRotationStates_.contains(states[1]);
    // A reload on any layer outweighs aiming on another, so the arms are not twisted while they
    // reload.
    isInAimingState_ =
        !Contains(states, kReload) &&
        std::ranges::any_of(states, [](uint32_t state) { return Contains(kAimStates, state); });
    // The full body move is over, so whatever started it is switched off, or the animator could
    // enter it again.
    if (states[0] == kUltimateComplete) {
        Clear(pushPullFlag_);
        SetBool(kOnUltimateFullBody, false);
    }
    if (states[0] == kStandIdle) Clear(abilityFlag_);
}

void EntitySkinViewAnimator::Lift(float seconds) {
    // A model on the ground that is to stay there is not touched, so its own height is kept.
    if (heightWanted_ <= 0 && height_ <= 0) return;
    // Rises or sinks by a limited step: at an amount of 2 and a frame of 0.1 seconds, by 0.2 at
    // most, without passing the wanted height.
    height_ = MoveTowards(height_, heightWanted_, settings_.heightLerpAmount * seconds);
    Transform& model = animator_->Object().transform;
    const glm::vec3 place = model.Local().position;
    model.SetLocalPosition({place.x, height_, place.z});
}

void EntitySkinViewAnimator::TwistUpperBody() {
    if (!upperBodyRotationY_ || isDead_ || !upperBodyBone_ || !isInAimingState_) return;
    Transform& bone = upperBodyBone_->transform;
    const glm::vec3 angles = ToEuler(bone.Rotation());
    const float modelTurn = ToEuler(animator_->Object().transform.Rotation()).y;
    // The wanted turn is in world space, while the bone turns along with the model, so the model's
    // turn is taken off: wanted 90 degrees with the model at 30 leaves 60 for the bone.
    bone.SetLocalRotation(FromEuler({angles.x, *upperBodyRotationY_ - modelTurn, angles.z}));
}

}  // namespace grindle
