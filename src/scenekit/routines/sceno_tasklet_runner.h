#pragma once

#include "engine/objects/component.h"

namespace grindle {

// Plays the routines of code that is no component. They end with this one's object, which survives
// changes of the scene.
class ScenoTaskletRunner : public Component, public ITaskletRunner {
  public:
    void OnWake() override;
    TaskletPtr StartTasklet(Routine routine) override { return StartRoutine(std::move(routine)); }
    void StopAllTasklets() override { StopRoutines(); }
};

}  // namespace grindle
