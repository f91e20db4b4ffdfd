#include "main/flow/scene_flow.h"

#include <utility>

#include "engine/container/container.h"

namespace grindle {

void SceneFlow::Inject(Container& session) {
    session.Get(tasklets_);
}

// A way often begins the next as its last step, and ends with that.
void SceneFlow::Go(Routine way) {
    tasklets_->StopTasklet(std::exchange(way_, nullptr));
    const TaskletPtr started = tasklets_->StartTasklet(std::move(way));
    if (!started->Finished()) way_ = started;
}

}  // namespace grindle
