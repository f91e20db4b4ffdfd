#include "menus/tournaments/tournament_button.h"

#include "engine/container/container.h"
#include "meta/profile/user_profile.h"
#include "meta/tournaments/player_tournaments.h"

namespace grindle {

void TournamentButton::Inject(Container& scope) {
    scope.Get(user_);
}

void TournamentButton::OnStart() {
    if (Button) Button->Clicked.Add(Bind<&TournamentButton::OnClicked>(this));
}

// A tournament that is over and paid takes its button along.
void TournamentButton::Click() {
    panel->TournamentButtonClicked();
    user_->Profile.Tournaments.GetVisibleTournaments();
}

void TournamentButton::OnUpdate() {
    if (!Tournament()) Object().Destroy();
}

}  // namespace grindle
