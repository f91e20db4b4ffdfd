/*
 * Keeps a tween's position and turns passing time into moments to show. Step takes off the delay
 * and calls PlayTo, which runs the callbacks and shows the way there; JumpTo only shows the new
 * moment. Both use MomentAt to split the position into a pass and a time within it. Since
 * callbacks may move or kill the tween that runs them, jumps_ is compared before and after, and a
 * changed count ends the outer call.
 */
#include "engine/tweens/tween.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/tweens/tweens.h"

namespace grindle {

Tween::Tween(const Live* target, const TweenSettings& given) : settings(given), target_(target) {
    if (target) life_ = target->Life();
}

void Tween::Play() {
    Tweens* tweens = tweens_.Get();
    if (playing_ || !tweens || !Alive() || (complete_ && !backwards_)) return;
    playing_ = true;
    stepped_ = false;
    // Time is counted from here, so a pause is not made up for in the next step.
    lastStep_ = tweens->Now(*this);
    if (!listed_) tweens->List(shared_from_this());
}

void Tween::PlayForward() {
    backwards_ = false;
    Play();
}

void Tween::PlayBackwards() {
    backwards_ = true;
    complete_ = false;
    Play();
}

void Tween::Complete(bool withCallbacks) {
    const double end = Length();
    if (!Alive() || complete_ || !std::isfinite(end)) return;
    ++jumps_;
    backwards_ = false;
    waited_ = settings.delay;
    if (withCallbacks) return PlayTo(end);
    JumpTo(end);
    // JumpTo clears complete_, so it is set only afterwards.
    complete_ = true;
    playing_ = false;
}

void Tween::Kill() {
    ++jumps_;
    killed_ = true;
    playing_ = false;
}

void Tween::SetPosition(double position) {
    JumpTo(position);
}

void Tween::Rewind(bool includeDelay) {
    playing_ = false;
    waited_ = includeDelay ? 0 : settings.delay;
    Unbegin();
}

void Tween::Restart(bool includeDelay) {
    Rewind(includeDelay);
    PlayForward();
}

double Tween::Length() const {
    const double pass = PassLength();
    // An endless tween whose pass takes no time has length 0, not infinity, and so can complete.
    if (settings.loops.count == Loops::kEndless && pass > 0) {
        return std::numeric_limits<double>::infinity();
    }
    return pass * std::max(settings.loops.count, 1);
}

double Tween::ContentTime(Moment moment) const {
    const bool wayBack = settings.loops.type == LoopType::Yoyo && moment.pass % 2 != 0;
    return wayBack ? PassLength() - moment.time : moment.time;
}

double Tween::WaysDone(Moment moment) const {
    const double length = PassLength();
    // A pass without length counts as fully covered, which also avoids dividing by 0.
    const double part = length > 0 ? ContentTime(moment) / length : 1;
    const Curve& curve = settings.curve;
    const double eased =
        settings.ease == Ease::Curve
            ? curve.At(curve.Start() + static_cast<float>(part) * (curve.End() - curve.Start()))
            : Eased(settings.ease, part);
    // Halfway by its ease in pass 2 of an incremental loop, the tween has done 2.5 ways.
    return eased + WaysBefore(moment.pass);
}

int Tween::WaysBefore(int pass) const {
    return waysAround_ + (settings.loops.type == LoopType::Incremental ? pass : 0);
}

int Tween::WaysInAll() const {
    const int count = std::max(settings.loops.count, 1);
    switch (settings.loops.type) {
        case LoopType::Incremental:
            return count;
        case LoopType::Yoyo:
            // An even number of yoyo passes ends where it began, so nothing adds up.
            return count % 2;
        default:
            return 1;
    }
}

void Tween::Step(double now) {
    double passed = (now - lastStep_) * timeScale;
    lastStep_ = now;
    stepped_ = true;
    // The way back ignores the delay.
    if (backwards_) return PlayTo(position_ - passed);

    const double delay = std::max(settings.delay - waited_, 0.0);
    // With delay 1, 0.8 of it waited and 0.5 passed, 0.2 goes to the delay and the position moves
    // on by 0.3.
    waited_ += std::min(delay, passed);
    if (passed >= delay) PlayTo(position_ + passed - delay);
}

void Tween::PlayTo(double position) {
    if (!Alive()) return;
    const unsigned jumps = jumps_;
    if (!started_) {
        started_ = true;
        if (!Run(onStart)) return;
        // Callbacks at the start prepare targets for that, and the tween may stand elsewhere.
        if (position_ > 0) Show(MomentAt(position_), false);
    }
    const double end = Length();
    const bool back = backwards_ || position < position_;
    position_ = std::clamp(position, 0.0, end);
    Show(MomentAt(position_), true);
    if (jumps != jumps_) return;

    if (back && position_ <= 0) {
        // Back at the start, the tween counts as not begun, so onStart runs again in a replay.
        started_ = false;
        playing_ = false;
    }
    if (back || position_ < end) {
        complete_ = false;
    } else if (!complete_) {
        // The state is final before the actions run, so one that calls Restart leaves the tween
        // playing.
        complete_ = true;
        playing_ = false;
        Run(onComplete);
    }
}

void Tween::JumpTo(double position) {
    if (!Alive()) return;
    ++jumps_;
    // Even a jump onto the end does not complete the tween; the next played step does, with its
    // callbacks.
    complete_ = false;
    position_ = std::clamp(position, 0.0, Length());
    Show(MomentAt(position_), false);
}

void Tween::Unbegin() {
    if (!Alive()) return;
    ++jumps_;
    complete_ = false;
    started_ = false;
    position_ = 0;
    ShowUnbegun();
}

bool Tween::Run(const std::vector<Action>& actions) {
    const unsigned jumps = jumps_;
    for (size_t i = 0; i < actions.size(); ++i) {
        // The action is copied, as it may add others and so move the list.
        const Action action = actions[i];
        action();
        if (!Alive()) return false;
    }
    // A jump does not keep the remaining actions from running, only the tween's end does. The
    // caller learns of it here.
    return jumps == jumps_;
}

Tween::Moment Tween::MomentAt(double position) const {
    const double pass = PassLength();
    const bool endless = settings.loops.count == Loops::kEndless;
    const int last =
        endless ? std::numeric_limits<int>::max() : std::max(settings.loops.count, 1) - 1;
    // The end belongs to the last pass: with three passes of 2 seconds, 6 gives pass 2 at time 2,
    // while 4 gives pass 2 at time 0. Passes of length 0 always return here, before the division.
    if (position >= Length()) return {pass > 0 ? last : 0, pass};
    const int index = static_cast<int>(std::min<double>(std::floor(position / pass), last));
    return {index, std::clamp(position - index * pass, 0.0, pass)};
}

}  // namespace grindle
