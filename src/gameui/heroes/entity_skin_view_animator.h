#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/animation/animator.h"

namespace grindle {

struct AbilityTemplate;
struct EffectTemplate;
struct EmoteTemplate;
struct PushPullEffectTemplate;

// Tells the animator of a hero's model what the hero does. It knows the names that all controllers
// of heroes share; others come from the game's data. Without an animator all of it does nothing.
//
// It stands on the object that is turned as a whole: the view of a hero in a match, or a model that
// only poses.
class EntitySkinViewAnimator : public Component {
  public:
    enum class PoseMode { POSING, MAIN_MENU, HERO_WEAPON_POSE, SPAWN, GACHA, WEAPON_THUMBNAIL };

    struct ConfigSettings {
        bool supportsUpperbodyMovement = false;  // aims with the chest while the legs run elsewhere
        bool canCancelFirePrimary = false;
        std::vector<std::string> lockableAnimationStates;  // in which the body keeps its turn
        float heightLerpAmount = 0;                        // units a second, when it is thrown
        bool hasUltimateAimingAnimation = false;
    };

    // Starts the model anew, and shows it at once as it stands.
    void SetAnimator(Animator& animator);
    // To be called after SetAnimator.
    void SetConfigSettings(const ConfigSettings& settings);
    // Adds a clip that takes as long as what the hero does, by the parameter that is its speed.
    void AddVariableSpeedAnimation(const std::string& clip, std::string_view speedParameter);
    void SetVariableSpeed(const std::string& clip, float actionSeconds);
    void SetAllVariableSpeed(float actionSeconds);
    void SetPoseMode(PoseMode mode);
    void SetSpawnStopAfterWakeup(bool stops);
    // How fast the shown speed follows the real one, in units a second. 0: at once.
    void SetMoveTowardsForwards(float amount) { moveTowardsForwardSpeed_ = amount; }

    void SetWantsToAim(bool aims);
    void SetWantsToAimUltimate(bool aims);
    void SetMovementSpeed(float forward);  // 1: as it usually runs; negative: backwards
    void SetUpperBodyRotation(const glm::quat& rotation);
    void SetComboCounter(int count) { comboCounterQueued_ = count; }
    void SetHit();
    void SetDead(bool dead);

    void TriggerAbility(const AbilityTemplate& ability);
    void TriggerReload(const std::string& trigger) { Trigger(trigger); }
    void TriggerJump(const std::string& trigger) { Trigger(trigger); }
    void TriggerEmote(const EmoteTemplate& emote);
    void TriggerEffect(const EffectTemplate& effect);
    void HoldEffect(const EffectTemplate& effect);  // an effect that began before
    void StopEffect(const EffectTemplate& effect);
    // A push or a leap that begins or ends, and how high the model flies in it meanwhile.
    void TriggerPushPull(const PushPullEffectTemplate& effect, bool start);
    void SetHeight(float height) { heightWanted_ = height; }
    void AbilityUsingChanged(const AbilityTemplate& ability, bool started, bool isOverheated);
    void AbilityOverheated(const AbilityTemplate& ability, bool started);

    bool HasAnimator() const { return animator_.Get(); }
    bool IsInAimingState() const { return isInAimingState_; }
    bool WantsToLockRotation() const { return wantsToLockRotation_; }
    bool DoesSupportUpperbodyMovement() const { return settings_.supportsUpperbodyMovement; }
    // The length of a clip in seconds; 0 for one that the model does not have.
    float FindAnimationLength(std::string_view clip) const;

    // For developers: the log has each trigger that it is given.
    bool Verbose = false;

    void OnLateUpdate() override;

  private:
    struct VariableSpeedAnim {
        uint32_t speedParameter;
        float length;
    };

    void UpdateAnimation(float seconds);
    void Trigger(const std::string& name);
    void SetBool(uint32_t parameter, bool value);
    void SetSpeed(const VariableSpeedAnim& clip, float actionSeconds);
    // Flags that the game's data names. The last one of each kind is remembered, to be cleared.
    void Raise(uint32_t& flag, const std::string& name);
    void Clear(uint32_t& flag);

    void ReadStates();
    void Lift(float seconds);
    void TwistUpperBody();

    Weak<Animator> animator_;
    Weak<SceneObject> upperBodyBone_;
    ConfigSettings settings_;
    std::set<uint32_t> lockRotationStates_;
    std::map<std::string, VariableSpeedAnim> varAnims_;

    bool isDead_ = false;
    bool isInAimingState_ = false;
    bool wantsToLockRotation_ = false;
    std::optional<float> upperBodyRotationY_;  // degrees in the world
    float moveTowardsForwardSpeed_ = 1;
    float amountForwardDesired_ = 0;
    float amountForward_ = 0;
    std::optional<int> comboCounterQueued_;
    uint32_t pushPullFlag_ = 0;
    uint32_t abilityFlag_ = 0;
    uint32_t effectFlag_ = 0;
    float heightWanted_ = 0;
    float height_ = 0;
};

}  // namespace grindle
