#pragma once

#include "engine/tweens/tween.h"

namespace grindle {

// Tweens and callbacks, each at its place in time. What stands at the same time goes in the order
// in which it was added. All of it is added before the sequence plays for the first time.
//
// A callback runs whenever playing passes it, in either direction. A tween that repeats endlessly
// does so for as long as the sequence lasts, and takes the length of one pass.
class Sequence final : public Tween {
  public:
    explicit Sequence(const Live* owner = nullptr, const TweenSettings& settings = {})
        : Tween(owner, settings) {}

    // Where a tween goes: at the end of all that was added so far; together with the one that was
    // added before; at a time. A tween's own delay comes on top.
    void Append(TweenPtr tween) { Insert(length_, std::move(tween)); }
    void Join(TweenPtr tween) { Insert(lastStart_, std::move(tween)); }
    void Insert(double time, TweenPtr tween);
    void Insert(double time, Action callback);

    double PassLength() const override { return length_; }

  private:
    struct Item {
        double start;
        double end;
        TweenPtr tween;
        Action callback;
    };

    void Show(Moment moment, bool played) override;
    void ShowUnbegun() override;

    void Place(Item item);
    void EnterPass(int pass);
    // Moves the sequence within its content; false when a callback took it elsewhere.
    bool MoveTo(double time, bool played);
    bool MoveForward(double from, double to, bool include, bool played);
    bool MoveBack(double from, double to, bool include, bool played);
    void Unwind();

    std::vector<Item> items_;  // by start
    double length_ = 0;
    double lastStart_ = 0;

    int pass_ = 0;
    double time_ = 0;
    bool pending_ = true;  // what stands exactly at time_ was not played yet
};

}  // namespace grindle
