/*
 * Swings a target's position, scale or rotation through a shared base. The base handles the choice
 * of property, the caching and the place in the sequence, and calls Swing for the tween itself,
 * which the punch and shake classes make from their authored fields. A new kind of swing needs its
 * own Swing and Fields.
 */
#pragma once

#include "engine/tweens/value_tween.h"
#include "uikit/sequencer/ui_anim_action.h"

namespace grindle {

// Swings the target around where it stands, and leaves it there.
class SwingAction : public UIAnimAction {
  public:
    enum class ControlTypes { Position, Scale, Rotation };

    ControlTypes Control = ControlTypes::Position;

    void Cache(ObjectActionMap& resetMap) override;
    // Nothing to prepare, as a swing sets no start state of its own.
    void Prepare(ObjectActionMap&) override {}
    void Perform(double time, Sequence& sequence) override;

  protected:
    virtual TweenPtr Swing(const Property<glm::vec3>& property) const = 0;

  private:
    struct Controlled {
        std::string_view tag;
        Property<glm::vec3> property;
    };
    // Needs a target, as it dereferences Target(); both callers check first.
    Controlled Find() const;
};

class UIAnimPunchAction : public SwingAction {
  public:
    glm::vec3 Amount{0};
    int Vibrato = 1;
    float Elasticity = 1;
    EaseSettings Ease;

    static constexpr auto Fields() {
        using A = UIAnimPunchAction;
        return FieldsOf<&A::Control, &A::Amount, &A::Vibrato, &A::Elasticity, &A::Ease>();
    }

  private:
    TweenPtr Swing(const Property<glm::vec3>& property) const override;
};

class UIAnimShakeAction : public SwingAction {
  public:
    float Strength = 1;
    int Vibrato = 10;
    float Randomness = 90;
    EaseSettings Ease{Ease::Linear, {}};

    static constexpr auto Fields() {
        using A = UIAnimShakeAction;
        return FieldsOf<&A::Control, &A::Strength, &A::Vibrato, &A::Randomness, &A::Ease>();
    }

  private:
    TweenPtr Swing(const Property<glm::vec3>& property) const override;
};

}  // namespace grindle
