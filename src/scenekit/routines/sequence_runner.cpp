#include "scenekit/routines/sequence_runner.h"

#include <utility>

namespace grindle {

SequenceRunner::~SequenceRunner() {
    for (const TaskletPtr& tasklet : awaiting_) tasklet->Stop();
}

void SequenceRunner::Activate(ITaskletRunner& runner) {
    awaiting_.push_back(runner.StartTasklet(AwaitSequences(runner)));
}

void SequenceRunner::Clear() {
    skipped_ = false;
    queue_.clear();
}

Routine SequenceRunner::AwaitSequences(ITaskletRunner& runner) {
    for (;; co_await NextFrame()) {
        while (paused_) co_await NextFrame();
        if (queue_.empty()) continue;
        const Queued next = std::move(queue_.front());
        queue_.pop_front();
        playing_ = true;
        if (next.joinedFor == kWaitForEnd) {
            co_await PlayToTheEnd(next.sequence());
        } else {
            runner.StartTasklet(next.sequence());
            if (!skipped_) co_await Seconds{next.joinedFor};
        }
        playing_ = false;
    }
}

// Steps the sequence itself, to be able to hold it or give it up between two steps.
Routine SequenceRunner::PlayToTheEnd(Routine sequence) {
    while (sequence.Step() && !skipped_) {
        co_await std::exchange(sequence.Waiting().wait, NextFrame());
        while (paused_) co_await NextFrame();
    }
}

}  // namespace grindle
