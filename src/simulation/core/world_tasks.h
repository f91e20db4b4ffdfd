#pragma once

#include <memory>

#include "foundation/core/ref.h"
#include "foundation/routines/routine.h"
#include "simulation/core/component.h"

namespace grindle {

class Entity;

// A running routine of the match, counted in simulated frames. It may await NextFrame, seconds (a
// FixedNumber), another routine, or another task. It ends when the routine does, when it is
// stopped, or when the entity that it belongs to is marked for removal.
class WorldTask : public Counted {
  public:
    WorldTask(GameWorld& world, Routine routine, Entity* entity);
    ~WorldTask() override;

    bool Ended() const { return ended_; }
    // Ends the task without another step. What it holds is let go when the runner drops it.
    void Stop() { ended_ = true; }
    // Steps the task once; returns whether it has ended.
    bool Tick();

    // Something to await in a routine: it is over once this task has ended. Does not step the task.
    std::shared_ptr<const Waitable> Done();

  private:
    bool StillWaits();
    void StartWaiting(Wait wait);

    GameWorld& world_;
    Routine routine_;
    Ref<Entity> entity_;
    Ref<WorldTask> child_;
    std::shared_ptr<const Waitable> other_;
    bool counting_ = false;
    FixedNumber secondsLeft_;
    bool ended_ = false;
};

// Steps all tasks once a frame, in the order in which they were started.
class WorldTasksRunner : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "WorldTasksRunner"; }
    int Ordering() const override { return 10; }

    // Starts a task. Its first step comes with the runner's next tick, maybe in this frame.
    WorldTask& Start(Routine routine, Entity* entity);
    void Tick() override;

  private:
    List<Ref<WorldTask>> tasks_;
};

}  // namespace grindle
