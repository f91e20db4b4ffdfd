#include "menus/tournaments/knock_out_tournament_dialog.h"

#include "engine/container/container.h"
#include "meta/economy/buying_helper.h"
#include "meta/economy/rewarding_group.h"
#include "meta/meta_ui.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void KnockOutTournamentDialog::Inject(Container& scope) {
    BaseDialog::Inject(scope);
    scope.Get(buying_, metaUi_);
}

void KnockOutTournamentDialog::OnStart() {
    BaseDialog::OnStart();
    using K = KnockOutTournamentDialog;
    if (enrolBtn) enrolBtn->Clicked.Add(Bind<&K::OnEnrolClicked>(this));
    if (buyLifeBtn) buyLifeBtn->Clicked.Add(Bind<&K::OnBuyLifeClicked>(this));
    if (prestigeBtn) prestigeBtn->Clicked.Add(Bind<&K::OnPrestigeClicked>(this));
    if (claimBtn) claimBtn->Clicked.Add(Bind<&K::OnClaimClicked>(this));
}

void KnockOutTournamentDialog::Populate(PlayerKnockOutTournament& tournament) {
    tournament_ = &tournament;
    if (panel) panel->PopulateFromBase(tournament);
}

void KnockOutTournamentDialog::OnUpdate() {
    BaseDialog::OnUpdate();
    if (!tournament_) return Close();
    SetActiveIfExists(enrolBtn, tournament_->CanEnroll());
    SetActiveIfExists(claimBtn, tournament_->GetNextClaimablePosition() > 0);
}

void KnockOutTournamentDialog::Buy(Purchase (PlayerKnockOutTournament::*offer)()) {
    if (!tournament_) return;
    buying_->Buy((tournament_.Get()->*offer)(),
                 [metaUi = metaUi_](const std::shared_ptr<RewardingGroup>& rewards) {
                     if (rewards && rewards->HasRewards()) metaUi->ShowReward(rewards);
                 });
}

void KnockOutTournamentDialog::OnEnrolClicked(ButtonSymbol&) {
    Buy(&PlayerKnockOutTournament::EnrollInTournament);
}
void KnockOutTournamentDialog::OnBuyLifeClicked(ButtonSymbol&) {
    Buy(&PlayerKnockOutTournament::BuyLife);
}
void KnockOutTournamentDialog::OnPrestigeClicked(ButtonSymbol&) {
    Buy(&PlayerKnockOutTournament::PrestigeTournament);
}
void KnockOutTournamentDialog::OnClaimClicked(ButtonSymbol&) {
    if (!tournament_) return;
    if (const auto rewards = tournament_->ClaimNextClaimableReward()) metaUi_->ShowReward(rewards);
}

}  // namespace grindle
