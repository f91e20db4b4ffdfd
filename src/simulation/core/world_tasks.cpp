/*
 * Steps routines over simulated frames. The runner ticks its tasks in list order, and a ticked
 * task first settles its wait in StillWaits. Only then does it step its routine and hand the next
 * wait to StartWaiting, which sets up the countdown, child or other waitable that StillWaits
 * checks and clears on later ticks.
 */
#include "simulation/core/world_tasks.h"

#include <algorithm>

#include "foundation/core/errors.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"

namespace grindle {

WorldTask::WorldTask(GameWorld& world, Routine routine, Entity* entity)
    : world_(world), routine_(std::move(routine)), entity_(entity) {}

WorldTask::~WorldTask() = default;

bool WorldTask::Tick() {
    // Looked at before the wait, so a task whose entity is going away ends even in the middle of a
    // countdown.
    if (ended_ || (entity_ && entity_->NeedsRemoving)) return ended_ = true;
    if (StillWaits()) return false;
    try {
        // The flag is read after the step, so a Stop called from inside the routine still counts.
        ended_ = !routine_.Step() || ended_;
    } catch (...) {
        ended_ = true;
        throw;
    }
    if (!ended_) StartWaiting(std::move(routine_.Waiting().wait));
    return ended_;
}

bool WorldTask::StillWaits() {
    if (counting_) {
        if (secondsLeft_ > 0) {
            // The tick that uses up the time still waits: with ticks of 0.5, a wait of 1 takes two
            // ticks and the routine steps on the third.
            secondsLeft_ -= world_.TickDeltaTime();
            return true;
        }
        counting_ = false;
    }
    // The child is stepped here and is not in the runner's list. When it ends, its parent goes on
    // in the same tick.
    if (child_ && !child_->Tick()) return true;
    child_ = nullptr;
    if (other_ && !other_->Finished()) return true;
    other_ = nullptr;
    return false;
}

// A task first looks at what it waits for with its next step.
void WorldTask::StartWaiting(Wait wait) {
    if (auto* seconds = std::get_if<FixedNumber>(&wait)) {
        counting_ = true;
        secondsLeft_ = *seconds;
    } else if (auto* routine = std::get_if<Routine>(&wait)) {
        child_ = world_.lifetimes.Make<WorldTask>(world_, std::move(*routine), entity_.Get());
    } else if (auto* other = std::get_if<std::shared_ptr<const Waitable>>(&wait)) {
        other_ = std::move(*other);
    } else if (!std::holds_alternative<NextFrame>(wait)) {
        throw Error("Unsupported TileTask yield return type");
    }
}

std::shared_ptr<const Waitable> WorldTask::Done() {
    struct Ending : Waitable {
        explicit Ending(WorldTask* awaited) : task(awaited) {}
        bool Finished() const override { return task->Ended(); }
        Ref<WorldTask> task;
    };
    return std::make_shared<Ending>(this);
}

WorldTask& WorldTasksRunner::Start(Routine routine, Entity* entity) {
    WorldTask& task = World->lifetimes.Make<WorldTask>(*World, std::move(routine), entity);
    tasks_.push_back(task);
    return task;
}

void WorldTasksRunner::Tick() {
    // A task that starts another has it stepped in the same frame.
    for (size_t i = 0; i < tasks_.size(); ++i) tasks_[i]->Tick();
    // Ended tasks are dropped only after the loop, so no index shifts while tasks are being
    // stepped.
    std::erase_if(tasks_, [](const Ref<WorldTask>& task) { return task->Ended(); });
}

}  // namespace grindle
