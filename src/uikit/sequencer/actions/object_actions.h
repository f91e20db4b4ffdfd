#pragma once

#include "uikit/sequencer/ui_anim_action.h"

namespace grindle {

class ClipPlayer;
class ParticleSystem;

// Switches the target on or off; until its time comes the target is the other way.
class SwitchAction : public UIAnimAction {
  public:
    void Cache(ObjectActionMap& resetMap) override;
    void Prepare(ObjectActionMap& preparationMap) override;
    void Perform(double time, Sequence& sequence) override;

    static constexpr auto Fields() { return std::array<AuthoredField<UIAnimAction>, 0>(); }

  protected:
    explicit SwitchAction(bool active) : active_(active) {}

  private:
    const bool active_;
};

class UIAnimHideAction : public SwitchAction {
  public:
    UIAnimHideAction() : SwitchAction(false) {}
};

class UIAnimShowAction : public SwitchAction {
  public:
    UIAnimShowAction() : SwitchAction(true) {}
};

// Starts all particles on the target and below it.
class UIAnimParticleAction : public UIAnimAction {
  public:
    void Cache(ObjectActionMap& resetMap) override;
    void Prepare(ObjectActionMap&) override {}
    void Perform(double time, Sequence& sequence) override;

    static constexpr auto Fields() { return std::array<AuthoredField<UIAnimAction>, 0>(); }

  private:
    std::vector<Weak<ParticleSystem>> systems_;
};

// Shows the first second of a clip on the target's ClipPlayer, stretched over the step.
class UIAnimAnimationAction : public UIAnimAction {
  public:
    std::string AnimationClip;  // empty: the player's own
    EaseSettings Ease{Ease::Linear, {}};

    void Cache(ObjectActionMap&) override {}
    void Prepare(ObjectActionMap&) override {}
    void Perform(double time, Sequence& sequence) override;

    static constexpr auto Fields() {
        return FieldsOf<&UIAnimAnimationAction::AnimationClip, &UIAnimAnimationAction::Ease>();
    }
};

// Posts a sound on the sequencer's own object.
class UIAnimSoundEventAction : public UIAnimAction {
  public:
    std::string soundEvent;

    void Cache(ObjectActionMap&) override {}
    void Prepare(ObjectActionMap&) override {}
    void Perform(double time, Sequence& sequence) override;

    static constexpr auto Fields() { return FieldsOf<&UIAnimSoundEventAction::soundEvent>(); }
};

}  // namespace grindle
