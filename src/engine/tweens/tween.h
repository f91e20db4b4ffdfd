#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/curves/curve.h"
#include "engine/tweens/ease.h"
#include "foundation/core/live.h"
#include "foundation/routines/routine.h"

namespace grindle {

class Tweens;

// How each pass after the first goes on. The numbers are those that authored data stores.
enum class LoopType {
    Restart,      // from the start again
    Yoyo,         // back, and there again
    Incremental,  // on from where the last pass ended, by the same way once more
};

struct Loops {
    static constexpr int kEndless = -1;
    int count = 1;
    LoopType type = LoopType::Restart;
};

// When in a frame a tween moves. The numbers are those that authored data stores.
enum class TweenMoment { Normal, Late, Fixed };

// What is set about a tween before it plays.
struct TweenSettings {
    double seconds = 1;  // of one pass; a sequence is as long as what was put into it
    double delay = 0;    // once, before the first pass
    Ease ease = Ease::OutQuad;
    Curve curve{};  // for Ease::Curve; all of it covers one pass
    Loops loops{};
    bool relative = false;  // the end value is a change of the start value
    bool realTime = false;  // goes on while the game's time stands still
    TweenMoment moment = TweenMoment::Normal;
};

// Something that takes time and can be shown at any moment of it: a value on its way, or a sequence
// of others. Given to Tweens it moves by itself; put into a sequence it moves with that.
//
// A tween can be replayed for as long as someone holds it. It belongs to a target: when that is
// gone the tween ends, and none of its callbacks runs any more.
//
// Its position is the time played over all passes, without the delay. Playing to a position does
// everything that lies on the way; a jump only shows the new moment.
class Tween : public Waitable, public std::enable_shared_from_this<Tween> {
  public:
    using Action = std::function<void()>;

    TweenSettings settings;
    double timeScale = 1;
    // Actions run in their order: when the tween leaves its start, and when it reaches its end.
    // They run again in a replay.
    std::vector<Action> onStart;
    std::vector<Action> onComplete;

    Tween(const Live* target, const TweenSettings& settings);
    Tween(const Tween&) = delete;
    Tween& operator=(const Tween&) = delete;

    // The tween goes on from where it stands. At the end of its way it stops, and these do nothing.
    void Play();
    void PlayForward();
    void PlayBackwards();
    void Pause() { playing_ = false; }
    // Goes to the end at once: played, or as a jump. What repeats endlessly has none and goes on.
    void Complete(bool withCallbacks = true);
    // The tween stops where it is, for good.
    void Kill();

    // Goes to a moment; the tween is left playing, or not, as it was.
    void SetPosition(double position);
    // Goes to the start, there to wait. Without the delay, that counts as over.
    void Rewind(bool includeDelay = true);
    void Restart(bool includeDelay = true);

    bool IsPlaying() const { return playing_; }
    bool IsComplete() const { return complete_; }
    double Position() const { return position_; }
    bool Alive() const { return !killed_ && life_.Alive(); }
    const Live* Target() const { return target_; }
    // For routines that wait: a tween has finished when it stands still.
    bool Finished() const override { return !playing_; }

    // The length of one pass, and of all: infinite when it repeats endlessly.
    virtual double PassLength() const { return settings.seconds; }
    double Length() const;

  protected:
    struct Moment {
        int pass = 0;
        double time = 0;  // counted from where the pass begins, in a yoyo's way back from the end
    };

    virtual void Show(Moment moment, bool played) = 0;
    // Shows everything as it was before the tween began.
    virtual void ShowUnbegun() = 0;

    // The time within the tween's content.
    double ContentTime(Moment moment) const;
    // How much of its way the tween has gone, by its ease, and before this pass: incremental loops
    // add one whole way a pass, its own and those of the sequences around it.
    double WaysDone(Moment moment) const;
    int WaysBefore(int pass) const;

  private:
    friend class Sequence;
    friend class Tweens;

    void Step(double now);
    void PlayTo(double position);
    void JumpTo(double position);
    void Unbegin();
    // Runs callbacks; false when one took the tween elsewhere or ended it.
    bool Run(const std::vector<Action>& actions);
    Moment MomentAt(double position) const;
    // How many of its ways lie between the start and the end of all passes.
    int WaysInAll() const;

    const Live* target_;
    LifeFlag life_;
    Weak<Tweens> tweens_;

    double position_ = 0;
    double waited_ = 0;
    double lastStep_ = 0;
    int waysAround_ = 0;
    unsigned jumps_ = 0;  // tells a callback's caller that the tween was taken elsewhere
    bool playing_ = false;
    bool backwards_ = false;
    bool started_ = false;
    bool complete_ = false;
    bool killed_ = false;
    bool listed_ = false;
    bool stepped_ = false;
};

using TweenPtr = std::shared_ptr<Tween>;

}  // namespace grindle
