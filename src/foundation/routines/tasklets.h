#pragma once

#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <vector>

#include "foundation/routines/routine.h"

namespace grindle {

// A routine that is being played. Others may wait for it or stop it.
class Tasklet : public Waitable {
  public:
    bool Finished() const override { return finished_; }
    // Ends the tasklet at once and destroys its locals; when it stops itself, after this step.
    void Stop();

  private:
    friend class Tasklets;
    void Play();
    void DestroyRoutines();

    std::vector<Routine> routines_;  // each waits for the next; the last one is stepped
    const void* owner_ = nullptr;
    Wait wait_;
    int64_t firstFrame_ = 0;  // the first frame that it may go on in
    double until_ = 0;
    bool playing_ = false;
    bool finished_ = false;
};
using TaskletPtr = std::shared_ptr<Tasklet>;

// What code that is no part of a scene needs to play routines.
class ITaskletRunner {
  public:
    virtual ~ITaskletRunner() = default;
    virtual TaskletPtr StartTasklet(Routine routine) = 0;
    virtual void StopAllTasklets() = 0;
    void StopTasklet(const TaskletPtr& tasklet) {
        if (tasklet) tasklet->Stop();
    }
};

// Plays routines in the frames of the engine, in the order in which they were started. The first
// step runs inside the starting call, and a routine that waited for another goes on in the moment
// in which that ends. What a routine throws ends it and reaches onError; where there is none, it
// reaches the caller.
class Tasklets : public ITaskletRunner {
  public:
    std::function<void(std::exception_ptr)> onError;

    TaskletPtr StartTasklet(Routine routine) override { return Start(std::move(routine), nullptr); }
    void StopAllTasklets() override;

    // With an owner, tasklets can be stopped together, and nobody else's with them.
    TaskletPtr Start(Routine routine, const void* owner);
    void StopAll(const void* owner);

    // The clocks at the start of a frame; those of the game may run slower or stand still.
    void BeginFrame(double gameSeconds, double realSeconds);
    void Step();
    // Steps the routines that wait for the end of the frame.
    void StepEndOfFrame();

  private:
    bool MayGoOn(const Tasklet& tasklet, bool atEnd) const;
    void StepAll(bool atEnd);
    void StepOne(Tasklet& tasklet);
    void StartWaiting(Tasklet& tasklet);

    std::vector<TaskletPtr> tasklets_;
    double gameSeconds_ = 0;
    double realSeconds_ = 0;
    int64_t frame_ = 0;
    bool frameEnds_ = false;
};

}  // namespace grindle
