#include "match/controls/match_keys.h"

#include "app/signals/scene_signals.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "match/runtime/match_signals.h"
#include "simulation/core/world.h"

namespace grindle {

void MatchKeys::Inject(Container& scope) {
    scope.Get(world_, exit_, mainMenu_, nextMatch_);
}

void MatchKeys::OnUpdate() {
    const Input& input = GetEngine().input;
    if (world_->HasEnded()) {
        if (input.Pressed(Key::Escape)) mainMenu_->Dispatch();
        if (input.Pressed(Key::Enter)) nextMatch_->Dispatch();
    } else if (input.Pressed(Key::Escape)) {
        exit_->Dispatch();
    }
}

}  // namespace grindle
