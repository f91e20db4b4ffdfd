#pragma once

#include <exception>
#include <functional>
#include <vector>

#include "engine/tweens/tween.h"

namespace grindle {

// Moves the tweens that play. The frame tells it the time before anything else runs, and steps it
// three times: fixed ones before the updates, normal ones after updates and routines, late ones
// after the late updates. Whatever was started in a frame is thus in its start state when the frame
// is drawn.
class Tweens : public Live {
  public:
    // Gets what callbacks and setters throw; the tween goes on. Without it, the caller gets that.
    std::function<void(std::exception_ptr)> onError;

    void SetTime(double gameSeconds, double realSeconds);
    void Step(TweenMoment moment);

    // Adds a tween without playing it, for those who play it later.
    template <class AnyTween>
    std::shared_ptr<AnyTween> Add(std::shared_ptr<AnyTween> tween) {
        tween->tweens_ = this;
        return tween;
    }
    template <class AnyTween>
    std::shared_ptr<AnyTween> Start(std::shared_ptr<AnyTween> tween) {
        Add(tween)->Play();
        return tween;
    }
    // Runs the action after some real time, in the next step at the earliest.
    TweenPtr After(double realSeconds, Tween::Action action, const Live* target = nullptr);

    bool IsTweening(const Live* target) const;
    void Kill(const Live* target, bool complete = false);

  private:
    friend class Tween;
    void List(TweenPtr tween);
    void StepOne(Tween& tween);
    double Now(const Tween& tween) const { return tween.settings.realTime ? real_ : game_; }

    double game_ = 0;
    double real_ = 0;
    std::vector<TweenPtr> playing_;
};

}  // namespace grindle
