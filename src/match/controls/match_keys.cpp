#include "match/controls/match_keys.h"

#include "engine/frame/engine.h"
#include "gameui/root/root_ui.h"
#include "match/runtime/match_signals.h"
#include "simulation/core/world.h"

namespace grindle {

void MatchKeys::Inject(Container& scope) {
    scope.Get(world_, ui_, exit_, mainMenu_, nextMatch_);
}

// An open dialog takes the key for itself.
void MatchKeys::OnUpdate() {
    const Input& input = GetEngine().input;
    if (world_->HasEnded()) {
        if (input.Pressed(Key::Escape)) mainMenu_->Dispatch();
        if (input.Pressed(Key::Enter)) nextMatch_->Dispatch();
    } else if (input.Pressed(Key::Escape) && !ui_->Dialogs().HasDialog()) {
        exit_->Dispatch();
    }
}

}  // namespace grindle
