#pragma once

#include <set>
#include <utility>

#include "engine/tweens/sequence.h"
#include "uikit/sequences/step_start.h"

namespace grindle {

// Puts steps into the tween that plays them, in their order.
//
// Whatever moves or fades a target later on puts it into its start state when the whole sequence
// starts, or what flies in last would be seen until then. The first step that does so decides.
class SequenceBuilder {
  public:
    explicit SequenceBuilder(Sequence& sequence) : sequence_(sequence) {}

    void Add(UIAnimSequenceStep& step, const StepStart& start);

  private:
    enum class Prepared { Position, Rotation, Scale, Alpha, Active };

    void AddAppear() { AddSwitch(true); }
    void AddDisappear() { AddSwitch(false); }
    void AddResetPosition();
    void AddResetRotation();
    void AddResetScale();
    void AddSequence();
    void AddEvent();
    void AddAnimation();
    void AddParticle();
    void AddFade();
    void AddFly();
    void AddMove();
    void AddScale();
    void AddRotate();
    void AddShake();
    void AddPunch();
    void AddWait();
    void AddFillImage();
    void AddSound();

    void AddSwitch(bool active);
    // Moves a property from what was found to what was authored, or the other way.
    template <class T>
    void AddWay(const Property<T>& property, T found, T authored, Prepared what);
    void AddCallback(Tween::Action action);
    void AddTween(TweenPtr tween);
    Property<glm::vec3> Controlled() const;
    TweenSettings PlainSettings() const;
    TweenSettings Settings() const;

    Sequence& sequence_;
    std::set<std::pair<const Live*, Prepared>> prepared_;
    // When the step begins as its callbacks count it: after the lengths of the steps before. Tweens
    // follow wherever those before them end.
    double time_ = 0;

    // The step that is being added.
    UIAnimSequenceStep* step_ = nullptr;
    const StepStart* start_ = nullptr;
    SceneObject* target_ = nullptr;
    bool firstTween_ = true;
};

}  // namespace grindle
