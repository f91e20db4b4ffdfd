#include "menus/tournaments/knock_out_tournament_dialog.h"

#include <algorithm>

#include "config/meta/gacha.h"
#include "config/rules/money.h"
#include "engine/container/container.h"
#include "foundation/text/qz_lang.h"
#include "meta/economy/buying_helper.h"
#include "meta/economy/rewarding_group.h"
#include "meta/meta_ui.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {
namespace {

// Rewards in words: "100 Cogs, Tin box".
std::string Describe(const std::vector<const RewardTemplate*>& rewards) {
    std::vector<Money> sums;
    std::string boxes;
    for (const RewardTemplate* reward : rewards) {
        for (const auto& money : reward->monies) {
            const auto sum = std::ranges::find(sums, money->currency_id, &Money::currency_id);
            sum == sums.end() ? sums.push_back(*money) : void(sum->amount += money->amount);
        }
        for (const GachaBoxTemplate* box : reward->gachaBoxes()) {
            if (box) boxes += ", " + box->name;
        }
    }
    std::string text;
    for (const Money& sum : sums) text += ", " + ToFriendlyString(sum);
    text += boxes;
    return text.empty() ? text : text.substr(2);
}

}  // namespace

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
    if (!tournament_) return Close();
    SetActiveIfExists(enrolBtn, tournament_->CanEnroll());
    SetActiveIfExists(claimBtn, tournament_->GetNextClaimablePosition() > 0);
}

ButtonSymbol* KnockOutTournamentDialog::ButtonForEnter() const {
    const bool canPlay = panel && tournament_ && tournament_->CanPlay();
    return canPlay ? panel->playBtn : BaseDialog::ButtonForEnter();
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
// The button comes up where the player has just pressed another one, so he is asked first.
void KnockOutTournamentDialog::OnBuyLifeClicked(ButtonSymbol&) {
    if (!tournament_) return;
    const std::string price = ToFriendlyString(tournament_->BuyLife().Price);
    metaUi_->Ask({"", QZLang::Tran("tournament-life", {{"price", price}}),
                  QZLang::Tran("tournament-buy-life"), QZLang::Tran("button-cancel")},
                 [self = Weak(this)](bool yes) {
                     if (self && yes) self->Buy(&PlayerKnockOutTournament::BuyLife);
                 });
}
// The player is asked before he goes on to the next ladder: prizes that he has not reached go with
// this one.
void KnockOutTournamentDialog::OnPrestigeClicked(ButtonSymbol&) {
    const auto begin = [self = Weak(this)](bool yes) {
        if (self && yes) self->Buy(&PlayerKnockOutTournament::PrestigeTournament);
    };
    if (!tournament_) return;
    const std::string skipped = Describe(tournament_->GetRewardsAhead());
    if (skipped.empty()) return begin(true);
    metaUi_->Ask({QZLang::Tran("tournament-skip-title"),
                  QZLang::Tran("tournament-skip", {{"prizes", skipped}}),
                  QZLang::Tran("tournament-next-ladder"), QZLang::Tran("button-cancel")},
                 begin);
}
void KnockOutTournamentDialog::OnClaimClicked(ButtonSymbol&) {
    if (!tournament_) return;
    if (const auto rewards = tournament_->ClaimNextClaimableReward()) metaUi_->ShowReward(rewards);
}

}  // namespace grindle
