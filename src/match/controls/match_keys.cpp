/*
 * Sends the exit signal when Escape is pressed, as long as the world has not ended; the world is
 * asked first.
 */
#include "match/controls/match_keys.h"

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "match/runtime/match_signals.h"
#include "simulation/core/world.h"

namespace grindle {

void MatchKeys::Inject(Container& scope) {
    scope.Get(world_, exit_);
}

void MatchKeys::OnUpdate() {
    if (!world_->HasEnded() && GetEngine().input.Pressed(Key::Escape)) exit_->Dispatch();
}

}  // namespace grindle
