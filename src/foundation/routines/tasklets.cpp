#include "foundation/routines/tasklets.h"

#include <algorithm>
#include <utility>

namespace grindle {

void Tasklet::Stop() {
    finished_ = true;
    if (!playing_) DestroyRoutines();
}

void Tasklet::DestroyRoutines() {
    // The list is emptied first, because the routines' locals may stop this tasklet once more.
    std::vector<Routine> ended = std::exchange(routines_, {});
    wait_ = NextFrame{};
    while (!ended.empty()) ended.pop_back();
}

// Plays the innermost routine up to its next wait.
void Tasklet::Play() {
    while (!finished_ && !routines_.empty()) {
        if (!routines_.back().Step()) {
            routines_.pop_back();
            continue;
        }
        wait_ = std::exchange(routines_.back().Waiting().wait, NextFrame{});
        Routine* child = std::get_if<Routine>(&wait_);
        if (!child) return;
        routines_.push_back(std::move(*child));
    }
    finished_ = true;
}

TaskletPtr Tasklets::Start(Routine routine, const void* owner) {
    const auto tasklet = std::make_shared<Tasklet>();
    tasklet->routines_.push_back(std::move(routine));
    tasklet->owner_ = owner;
    tasklets_.push_back(tasklet);
    StepOne(*tasklet);
    return tasklet;
}

void Tasklets::StopAll(const void* owner) {
    for (size_t i = 0; i < tasklets_.size(); ++i) {
        if (tasklets_[i]->owner_ == owner) tasklets_[i]->Stop();
    }
}

void Tasklets::StopAllTasklets() {
    for (size_t i = 0; i < tasklets_.size(); ++i) tasklets_[i]->Stop();
}

void Tasklets::BeginFrame(double gameSeconds, double realSeconds) {
    gameSeconds_ = gameSeconds;
    realSeconds_ = realSeconds;
    ++frame_;
    frameEnds_ = false;
}

void Tasklets::Step() {
    StepAll(false);
}

void Tasklets::StepEndOfFrame() {
    frameEnds_ = true;
    StepAll(true);
}

void Tasklets::StepAll(bool atEnd) {
    // Tasklets that are started during this loop had their first step already.
    for (size_t i = 0, count = tasklets_.size(); i < count; ++i) {
        Tasklet& tasklet = *tasklets_[i];
        if (MayGoOn(tasklet, atEnd)) StepOne(tasklet);
    }
    std::erase_if(tasklets_, [](const TaskletPtr& tasklet) { return tasklet->finished_; });
}

void Tasklets::StepOne(Tasklet& tasklet) {
    std::exception_ptr error;
    tasklet.playing_ = true;
    try {
        tasklet.Play();
    } catch (...) {
        tasklet.finished_ = true;
        error = std::current_exception();
    }
    tasklet.playing_ = false;
    if (tasklet.finished_) {
        tasklet.DestroyRoutines();
    } else {
        StartWaiting(tasklet);
    }
    if (error) onError ? onError(error) : std::rethrow_exception(error);
}

void Tasklets::StartWaiting(Tasklet& tasklet) {
    Wait& wait = tasklet.wait_;
    if (const auto* fixed = std::get_if<FixedNumber>(&wait)) wait = Seconds{fixed->FloatValue()};
    tasklet.firstFrame_ = frame_ + 1;
    if (std::holds_alternative<EndOfFrame>(wait) && !frameEnds_) tasklet.firstFrame_ = frame_;
    if (const auto* seconds = std::get_if<Seconds>(&wait)) {
        tasklet.until_ = gameSeconds_ + seconds->value;
    } else if (const auto* real = std::get_if<RealSeconds>(&wait)) {
        tasklet.until_ = realSeconds_ + real->value;
    }
}

bool Tasklets::MayGoOn(const Tasklet& tasklet, bool atEnd) const {
    const Wait& wait = tasklet.wait_;
    if (tasklet.finished_ || tasklet.playing_ || frame_ < tasklet.firstFrame_) return false;
    if (std::holds_alternative<EndOfFrame>(wait) != atEnd) return false;
    if (std::holds_alternative<Seconds>(wait)) return gameSeconds_ >= tasklet.until_;
    if (std::holds_alternative<RealSeconds>(wait)) return realSeconds_ >= tasklet.until_;
    const auto* other = std::get_if<std::shared_ptr<const Waitable>>(&wait);
    return !other || !*other || (*other)->Finished();
}

}  // namespace grindle
