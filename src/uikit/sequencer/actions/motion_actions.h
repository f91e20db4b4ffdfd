#pragma once

#include "engine/tweens/properties.h"
#include "uikit/sequencer/ui_anim_action.h"

namespace grindle {

enum class StepDirections {
    InFrom,  // from the authored value to how the target was found
    OutTo,   // from there to the authored value
};

class UIAnimMotionAction : public UIAnimAction {
  public:
    EaseSettings Ease;
    StepDirections Direction = StepDirections::InFrom;

    static constexpr auto Fields() {
        return FieldsOf<&UIAnimMotionAction::Ease, &UIAnimMotionAction::Direction>();
    }
};

// Takes a value of the target there or from there. Kinds say which value, and where "there" is.
template <class T>
class ValueAction : public UIAnimMotionAction {
  public:
    void Cache(ObjectActionMap& resetMap) override {
        property_ = Target() ? Find(*Target()) : Property<T>();
        if (!property_.owner) return;
        here_ = property_.get();
        resetMap.SetTagAction(Target(), Tag(), ActionToSet(property_, here_));
        there_ = There(here_);
        if (Direction == StepDirections::InFrom) std::swap(here_, there_);
    }
    void Prepare(ObjectActionMap& preparationMap) override {
        if (property_.owner) {
            preparationMap.SetTagAction(Target(), Tag(), ActionToSet(property_, here_));
        }
    }
    void Perform(double time, Sequence& sequence) override {
        if (property_.owner) sequence.Insert(time, Way(here_, there_, StepSettings(Ease)));
    }

  protected:
    virtual std::string_view Tag() const = 0;
    // The property that moves; it has no owner when the target has no such value.
    virtual Property<T> Find(SceneObject& target) const = 0;
    // `here` is where the target was found. Who starts elsewhere changes it.
    virtual T There(T& here) const = 0;
    virtual TweenPtr Way(const T& from, const T& to, const TweenSettings& settings) const {
        return FromTo(property_, from, to, settings);
    }

  private:
    Property<T> property_;
    T here_{};
    T there_{};
};

enum class FadeModes { Absolute, Relative, Multiply };

class UIAnimFadeAction : public ValueAction<float> {
  public:
    float Alpha = 0;
    FadeModes FadeMode = FadeModes::Absolute;

    static constexpr auto Fields() {
        using A = UIAnimFadeAction;
        return FieldsOf<&A::Alpha, &A::FadeMode>(UIAnimMotionAction::Fields());
    }

  private:
    std::string_view Tag() const override { return AlphaTag; }
    Property<float> Find(SceneObject& target) const override { return AlphaOf(target); }
    float There(float& here) const override;
};

class UIAnimColorAction : public ValueAction<Colour> {
  public:
    Colour Color;

    static constexpr auto Fields() {
        return FieldsOf<&UIAnimColorAction::Color>(UIAnimMotionAction::Fields());
    }

  private:
    std::string_view Tag() const override { return ColorTag; }
    Property<Colour> Find(SceneObject& target) const override { return ColourOf(target); }
    Colour There(Colour&) const override { return Color; }
};

// Lets the target fly in from a side, or out to it.
class UIAnimFlyAction : public ValueAction<glm::vec3> {
  public:
    enum class FlyDirections { Left, Right, Up, Down, Forward, Back };

    FlyDirections Travel = FlyDirections::Left;
    float Distance = 2000;
    SceneObject* from = nullptr;  // where it rests instead of where it was found

    static constexpr auto Fields() {
        using A = UIAnimFlyAction;
        return FieldsOf<&A::Travel, &A::Distance, &A::from>(UIAnimMotionAction::Fields());
    }

  private:
    std::string_view Tag() const override { return LocalPositionTag; }
    Property<glm::vec3> Find(SceneObject& target) const override { return StandOf(target); }
    glm::vec3 There(glm::vec3& here) const override;
};

class UIAnimMoveToObjectAction : public ValueAction<glm::vec3> {
  public:
    SceneObject* TargetLocator = nullptr;  // as it stands when the sequencer is cached

    static constexpr auto Fields() {
        return FieldsOf<&UIAnimMoveToObjectAction::TargetLocator>(UIAnimMotionAction::Fields());
    }

  private:
    std::string_view Tag() const override { return LocalPositionTag; }
    Property<glm::vec3> Find(SceneObject& target) const override;
    glm::vec3 There(glm::vec3&) const override { return TargetLocator->transform.Position(); }
};

class UIAnimRotateAction : public ValueAction<Turn> {
  public:
    enum class RotationModes {
        Absolute,  // the shortest way to or from the rotation
        Relative,  // by the rotation, all of the way
    };

    glm::vec3 Rotation{0};  // in degrees
    RotationModes RotationMode = RotationModes::Absolute;

    static constexpr auto Fields() {
        using A = UIAnimRotateAction;
        return FieldsOf<&A::Rotation, &A::RotationMode>(UIAnimMotionAction::Fields());
    }

  private:
    std::string_view Tag() const override { return LocalRotationTag; }
    Property<Turn> Find(SceneObject& target) const override { return TurnOf(target); }
    Turn There(Turn& here) const override;
    TweenPtr Way(const Turn& from, const Turn& to, const TweenSettings& settings) const override;
};

class UIAnimScaleAction : public ValueAction<glm::vec3> {
  public:
    enum class ScaleModes { Absolute, Relative, Multiply };

    glm::vec3 Scale{0};
    ScaleModes ScaleMode = ScaleModes::Absolute;

    static constexpr auto Fields() {
        using A = UIAnimScaleAction;
        return FieldsOf<&A::Scale, &A::ScaleMode>(UIAnimMotionAction::Fields());
    }

  private:
    std::string_view Tag() const override { return LocalScaleTag; }
    Property<glm::vec3> Find(SceneObject& target) const override { return ScaleOf(target); }
    glm::vec3 There(glm::vec3& here) const override;
};

}  // namespace grindle
