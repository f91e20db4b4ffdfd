#include "menus/tournaments/tournament_leaderboard_dialog.h"

#include "meta/tournaments/player_trial_card_tournament.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void TournamentLeaderboardDialog::OnCreate() {
    HideIfParented(rowPrototype, &Object());
}

void TournamentLeaderboardDialog::Populate(const PlayerTrialCardTournament& tournament) const {
    list->Load({.Key = tournament.LeaderboardKey(),
                .RowPrototype = rowPrototype,
                .Rewards = &tournament.LeaderboardRewards()});
}

}  // namespace grindle
