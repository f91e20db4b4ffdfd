#pragma once

#include <deque>
#include <functional>
#include <vector>

#include "foundation/routines/tasklets.h"

namespace grindle {

// Plays sequences one after the other. Each is a function that returns a routine, with its
// arguments as they were when it was queued; the routine is made when its turn comes.
class SequenceRunner {
  public:
    SequenceRunner() = default;
    SequenceRunner(const SequenceRunner&) = delete;
    SequenceRunner& operator=(const SequenceRunner&) = delete;
    ~SequenceRunner();

    // Begins to play what is queued. Has to end before the given runner does.
    void Activate(ITaskletRunner& runner);

    // Queues a sequence; the next one starts when it has ended.
    template <class Sequence, class... Args>
    void QueueAppend(Sequence sequence, Args... args) {
        queue_.push_back({Bound(sequence, args...)});
    }
    template <class Sequence, class... Args>
    void QueuePrepend(Sequence sequence, Args... args) {
        queue_.push_front({Bound(sequence, args...)});
    }
    // Queues one that goes on by itself: the next one starts so many seconds after it.
    template <class Sequence, class... Args>
    void QueueJoin(Sequence sequence, float duration, Args... args) {
        queue_.push_back({Bound(sequence, args...), duration});
    }

    // Each sequence takes one more step, or its first one, and is given up; until the next Clear.
    void Skip() { skipped_ = true; }
    void Pause(bool paused) { paused_ = paused; }
    // Forgets what waits. What plays goes on.
    void Clear();

    bool IsPlayingSequence() const { return playing_; }
    bool HasAnythingToDo() const { return playing_ || !queue_.empty(); }

  private:
    struct Queued {
        std::function<Routine()> sequence;
        float joinedFor = kWaitForEnd;
    };
    static constexpr float kWaitForEnd = -1;

    template <class Sequence, class... Args>
    static std::function<Routine()> Bound(Sequence sequence, Args... args) {
        return [=] { return sequence(args...); };
    }
    Routine AwaitSequences(ITaskletRunner& runner);
    Routine PlayToTheEnd(Routine sequence);

    std::deque<Queued> queue_;
    std::vector<TaskletPtr> awaiting_;
    bool skipped_ = false;
    bool paused_ = false;
    bool playing_ = false;
};

}  // namespace grindle
