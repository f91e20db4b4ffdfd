#pragma once

#include "engine/tweens/sequence.h"
#include "uikit/sequences/step_start.h"

namespace grindle {

class Engine;

// Turns the steps of an animation into tweens. When the sequence starts, every target jumps to
// where its first step wants it, also those whose turn comes later.
class SequenceBuilder {
  public:
    SequenceBuilder(Engine& engine, Sequence& sequence) : engine_(engine), sequence_(sequence) {}

    // The start time counts for what happens at once; tweens follow each other by themselves.
    void Add(const UIAnimSequenceStep& step, const StepStart& start, double startTime);

  private:
    enum class Prepared { Active, Position, Rotation, Scale, Alpha };

    void Prepare();
    void PrepareActive(bool active);
    template <class T>
    void PrepareValue(Prepared what, Property<T> property, T value);
    void AddActions(double time);
    void AddTweens();
    void AddTween(TweenPtr tween, bool hasEase = true);
    template <class T>
    void AddWay(const Property<T>& property, T away, T home);
    void AddFill();
    void AddSwing();
    TweenSettings Settings() const;

    bool ComesIn() const { return step_->MotionType == MotionTypes::InOrFrom; }
    glm::vec3 FlyWay() const;
    bool IsFirst(const void* object, Prepared what);

    Engine& engine_;
    Sequence& sequence_;
    std::vector<std::pair<const void*, Prepared>> prepared_;

    // Of the step that is being added.
    const UIAnimSequenceStep* step_ = nullptr;
    const StepStart* start_ = nullptr;
    int tweens_ = 0;
};

}  // namespace grindle
