/*
 * Asks in each update whether the user's hero has done the task, and then plays a sound and
 * destroys the step's object.
 */
#include "match/lessons/lesson_step.h"

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/players/world_players.h"

namespace grindle {

void LessonStep::Inject(Container& scope) {
    scope.Get(world_);
}

void LessonStep::OnStart() {
    if (arrow) arrow->Track(place, glm::vec2(0));
}

void LessonStep::OnUpdate() {
    Entity* hero = world_->Players->UserEntity();
    // IsDone stands last, so subclasses get an active hero in a running match.
    if (isDone_ || world_->HasEnded() || !hero || !hero->IsActive() || !IsDone(*hero)) return;
    isDone_ = true;
    if (!doneSound.empty()) GetEngine().audio.Post(doneSound);
    Object().Destroy();
}

}  // namespace grindle
