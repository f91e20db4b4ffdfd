/*
 * Plays tweens and callbacks by their place in time, forwards or backwards. Show goes through
 * every pass on the way when played, while a jump to another pass resets the content first. MoveTo
 * then sweeps the items between the old time and the new. Each sweep relies on time_ and pending_
 * as the last one left them.
 */
#include "engine/tweens/sequence.h"

#include <algorithm>
#include <cmath>

namespace grindle {

void Sequence::Insert(double time, TweenPtr tween) {
    const double start = time + tween->settings.delay;
    const double end = start + tween->Length();
    lastStart_ = start;
    // An endless tween counts with one pass but keeps its infinite end. Inserted at 1 with delay
    // 0.5 and 2 seconds, it starts at 1.5 and makes the length at least 3.5.
    length_ = std::max(length_, std::isfinite(end) ? end : start + tween->PassLength());
    Place({start, end, std::move(tween), {}});
}

void Sequence::Insert(double time, Action callback) {
    length_ = std::max(length_, time);
    Place({time, time, nullptr, std::move(callback)});
}

void Sequence::Place(Item item) {
    // Searching for the first later start puts equals behind each other in the order of adding.
    // MoveForward also needs the sorting, as it stops at the first item past its goal.
    const auto later =
        std::upper_bound(items_.begin(), items_.end(), item.start,
                         [](double start, const Item& i) { return start < i.start; });
    items_.insert(later, std::move(item));
}

void Sequence::Show(Moment moment, bool played) {
    if (!played && moment.pass != pass_) {
        EnterPass(moment.pass);
        Unwind();
    }
    while (pass_ != moment.pass) {
        const bool on = moment.pass > pass_;
        if (!MoveTo(ContentTime({pass_, on ? length_ : 0}), true)) return;
        EnterPass(on ? pass_ + 1 : pass_ - 1);
        // A yoyo turns where it stands; other loops begin each pass at the other end.
        const double begin = ContentTime({pass_, on ? 0 : length_});
        if (begin == time_) continue;
        if (on) {
            Unwind();
        } else {
            MoveTo(begin, false);
        }
    }
    MoveTo(ContentTime(moment), played);
}

void Sequence::ShowUnbegun() {
    EnterPass(0);
    Unwind();
}

void Sequence::EnterPass(int pass) {
    pass_ = pass;
    for (const Item& item : items_) {
        if (!item.tween) continue;
        // In pass 2 of an incremental sequence with no ways around it, a child with three
        // incremental loops has 2 * 3 = 6 ways behind it.
        item.tween->waysAround_ = WaysBefore(pass) * item.tween->WaysInAll();
    }
}

bool Sequence::MoveTo(double time, bool played) {
    // Both fields change before any callback runs, so a callback that jumps starts from the new
    // state.
    const double from = std::exchange(time_, time);
    const bool include = std::exchange(pending_, !played);
    return time >= from ? MoveForward(from, time, include, played)
                        : MoveBack(from, time, include, played);
}

bool Sequence::MoveForward(double from, double to, bool include, bool played) {
    const unsigned jumps = jumps_;
    for (const Item& item : items_) {
        if (item.start > to) break;
        // What ended exactly at the old time was handled by the last sweep, unless that was a
        // jump. This keeps a callback there from running twice.
        if (item.end < from || (item.end == from && !include)) continue;
        if (item.tween) {
            const double time = std::min(to, item.end) - item.start;
            played ? item.tween->PlayTo(time) : item.tween->JumpTo(time);
        } else if (played) {
            item.callback();
        }
        if (jumps != jumps_ || !Alive()) return false;
    }
    return true;
}

bool Sequence::MoveBack(double from, double to, bool include, bool played) {
    const unsigned jumps = jumps_;
    for (auto item = items_.rbegin(); item != items_.rend(); ++item) {
        if (item->end < to || item->start > from || (item->start == from && !include)) continue;
        if (item->tween) {
            const double time = std::max(to - item->start, 0.0);
            played ? item->tween->PlayTo(time) : item->tween->JumpTo(time);
            // A sweep to before the tween's start also takes back its beginning; one that stops
            // exactly at the start does not.
            if (to < item->start) item->tween->Unbegin();
        } else if (played) {
            item->callback();
        }
        if (jumps != jumps_ || !Alive()) return false;
    }
    return true;
}

void Sequence::Unwind() {
    // Goes from last to first, so where several tweens move one value, the earliest restores it
    // last.
    for (auto item = items_.rbegin(); item != items_.rend(); ++item) {
        const bool reached = item->start < time_ || (item->start == time_ && !pending_);
        if (reached && item->tween) item->tween->Unbegin();
    }
    time_ = 0;
    pending_ = true;
}

}  // namespace grindle
