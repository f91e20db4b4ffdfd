/*
 * Holds the list of playing tweens and moves those that are due, each by game or real time. Play
 * enters a tween through List, and Step drops it once it no longer plays. Callbacks may list more
 * tweens during a loop, so the loops go by index and hold a copy of each pointer.
 */
#include "engine/tweens/tweens.h"

#include <algorithm>

#include "engine/tweens/value_tween.h"

namespace grindle {

void Tweens::SetTime(double gameSeconds, double realSeconds) {
    game_ = gameSeconds;
    real_ = realSeconds;
}

void Tweens::Step(TweenMoment moment) {
    // Tweens started by callbacks wait for the next step, or a chain of short ones might never end.
    for (size_t i = 0, count = playing_.size(); i < count; ++i) {
        const TweenPtr tween = playing_[i];
        if (!tween->Alive()) tween->Kill();
        const bool due = tween->settings.moment == moment;
        // Play clears stepped_, so the late step picks up tweens of other moments that have not
        // moved since.
        const bool started = moment == TweenMoment::Late && !tween->stepped_;
        if (tween->playing_ && (due || started)) StepOne(*tween);
    }
    std::erase_if(playing_, [](const TweenPtr& tween) {
        // With listed_ cleared, a later Play enters the tween again.
        tween->listed_ = tween->playing_;
        return !tween->playing_;
    });
}

void Tweens::StepOne(Tween& tween) {
    try {
        tween.Step(Now(tween));
    } catch (...) {
        if (!onError) throw;
        onError(std::current_exception());
    }
}

TweenPtr Tweens::After(double realSeconds, Tween::Action action, const Live* target) {
    TweenPtr timer = Interval(realSeconds, target);
    // Set before Start, because Play reads its first time from the clock that this chooses.
    timer->settings.realTime = true;
    timer->onComplete.push_back(std::move(action));
    return Start(timer);
}

bool Tweens::IsTweening(const Live* target) const {
    return std::any_of(playing_.begin(), playing_.end(), [&](const TweenPtr& tween) {
        // A paused tween stays listed until the next step, so the list alone does not tell.
        return tween->playing_ && tween->target_ == target;
    });
}

void Tweens::Kill(const Live* target, bool complete) {
    for (size_t i = 0, count = playing_.size(); i < count; ++i) {
        const TweenPtr tween = playing_[i];
        if (!tween->playing_ || tween->target_ != target) continue;
        // An endless tween ignores this and is killed where it stands.
        if (complete) tween->Complete();
        tween->Kill();
    }
}

void Tweens::List(TweenPtr tween) {
    tween->listed_ = true;
    playing_.push_back(std::move(tween));
}

}  // namespace grindle
