/*
 * Links a component to its object and, through that, to the engine's life cycle and routines.
 */
#include "engine/objects/component.h"

#include "engine/frame/engine.h"

namespace grindle {

Engine& Component::GetEngine() const {
    return *object_->GetEngine();
}

std::string Component::ToString() const {
    return object_->name + " (" + std::string(class_->name) + ")";
}

void Component::SetEnabled(bool enabled) {
    enabled_ = enabled;
    // Without an engine only the flag changes.
    if (Engine* engine = object_->GetEngine()) engine->life.UpdateRunning(*this);
}

TaskletPtr Component::StartRoutine(Routine routine) {
    // An empty routine takes its place, so Start is still called.
    if (!object_->Active() || destroyed_) routine = Routine();
    hadRoutines_ = true;
    return GetEngine().tasklets.Start(std::move(routine), this);
}

void Component::StopRoutines() {
    // Spares the search when none was started since the last stop.
    if (!hadRoutines_) return;
    hadRoutines_ = false;
    GetEngine().tasklets.StopAll(this);
}

void Component::Remove() {
    GetEngine().life.Destroy(*this);
}

}  // namespace grindle
