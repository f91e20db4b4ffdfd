#include "match/controls/match_keys.h"

#include "engine/frame/engine.h"
#include "gameui/root/root_ui.h"
#include "match/ending/round_ending_screen.h"
#include "match/runtime/match_signals.h"
#include "simulation/core/world.h"
#include "simulation/players/world_players.h"

namespace grindle {

void MatchKeys::Inject(Container& scope) {
    scope.Get(world_, ui_, exit_, mainMenu_, nextMatch_);
}

// A dialog in front takes the keys for itself; the ending screen is one, and names these.
void MatchKeys::OnUpdate() {
    const Input& input = GetEngine().input;
    const QZBaseDialog* front = ui_->Dialogs().CurrentDialog();
    if (front && !front->Object().Get<RoundEndingScreen>()) return;
    if (world_->HasEnded()) {
        if (input.Pressed(Key::Escape)) mainMenu_->Dispatch();
        if (input.Pressed(Key::Enter)) nextMatch_->Dispatch();
    } else if (input.Pressed(Key::Escape) && !KeepsHero()) {
        exit_->Dispatch();
    }
}

// Escape leads back from the choice of another hero.
bool MatchKeys::KeepsHero() const {
    const WorldPlayers& players = *world_->Players;
    return players.UserIsChangingClass && players.UserEntity();
}

}  // namespace grindle
