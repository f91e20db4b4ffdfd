#include "scenekit/routines/sceno_tasklet_runner.h"

#include "engine/frame/engine.h"

namespace grindle {

void ScenoTaskletRunner::OnWake() {
    GetEngine().scenes.Keep(Object());
}

}  // namespace grindle
