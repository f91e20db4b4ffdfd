#include "menus/tournaments/trial_card_tournament_dialog.h"

#include "engine/container/container.h"
#include "meta/economy/buying_helper.h"

namespace grindle {

void TrialCardTournamentDialog::Inject(Container& scope) {
    BaseDialog::Inject(scope);
    scope.Get(buying_);
}

void TrialCardTournamentDialog::OnStart() {
    BaseDialog::OnStart();
    if (clearBtn) {
        clearBtn->Clicked.Add(Bind<&TrialCardTournamentDialog::RemoveRedsButtonClicked>(this));
    }
}

void TrialCardTournamentDialog::Populate(PlayerTrialCardTournament& tournament) {
    tournament_ = &tournament;
    if (panel) panel->PopulateFromBase(tournament);
}

void TrialCardTournamentDialog::OnUpdate() {
    if (!tournament_) Close();
}

ButtonSymbol* TrialCardTournamentDialog::ButtonForEnter() const {
    const bool canPlay = panel && tournament_ && tournament_->CanPlay();
    return canPlay ? panel->playBtn : BaseDialog::ButtonForEnter();
}

void TrialCardTournamentDialog::RemoveRedsButtonClicked(ButtonSymbol&) {
    if (!tournament_) return;
    buying_->Buy(tournament_->PayToRemoveBadScores(), [](const auto&) {});
}

}  // namespace grindle
