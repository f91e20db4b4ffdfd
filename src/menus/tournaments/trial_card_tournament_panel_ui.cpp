#include "menus/tournaments/trial_card_tournament_panel_ui.h"

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "config/rules/ui_measures.h"
#include "foundation/text/char_array.h"
#include "foundation/text/number_text.h"
#include "foundation/text/qz_lang.h"
#include "gameui/root/root_ui.h"
#include "menus/tournaments/tournament_leaderboard_dialog.h"
#include "menus/tournaments/trial_card_tournament_dialog.h"
#include "meta/meta_ui.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void TrialCardItemUi::Populate(int score, PlayerTrialCardTournament::CardRank rank) const {
    using enum PlayerTrialCardTournament::CardRank;
    SetAllActive(rank == WorstOnes, replaceableObjects);
    SetAllActive(rank == BelowAverage, belowAverageObjects);
    SetAllActive(rank == AboveAverage, aboveAverageObjects);
    SetAllActive(score < 0, unplayedObjects);
    if (!scoreTxt) return;
    scoreTxt->SetText(score < 0 ? "" : AddCommasToInt(score));
    scoreTxt->SetColour(rank == WorstOnes      ? replaceableColour
                        : rank == BelowAverage ? belowAverageColour
                                               : aboveAverageColour);
}

void TrialCardTournamentPanelUi::OnCreate() {
    HideIfParented(cardPrototype, &Object());
}

void TrialCardTournamentPanelUi::OnStart() {
    BaseTournamentPanelUi::OnStart();
    if (rankingsBtn) {
        rankingsBtn->Clicked.Add(Bind<&TrialCardTournamentPanelUi::OnLeaderboardClicked>(this));
    }
}

void TrialCardTournamentPanelUi::Inject(Container& scope) {
    BaseTournamentPanelUi::Inject(scope);
    scope.Get(user_);
}

BaseTournamentPanelUi::Facts TrialCardTournamentPanelUi::GetFacts() const {
    const PlayerTrialCardTournament& tournament = Own();
    return {tournament.TotalScore(), tournament.CardsSpent(),
            tournament.Read().numberOfLivesBought};
}

void TrialCardTournamentPanelUi::OnUpdate() {
    BaseTournamentPanelUi::OnUpdate();
    if (!Tournament() || !rankTxt) return;
    const std::optional<int> rank = Own().LeaderboardRank();
    CharArray& text = CharArray::CleanShared();
    rankTxt->SetText(rank ? text.WriteOrdinal(*rank).View() : "-");
}

void TrialCardTournamentPanelUi::Draw() {
    const PlayerTrialCardTournament& tournament = Own();
    const int spent = tournament.CardsSpent();
    const int total = tournament.TotalCards();
    if (totalScoreTxt) totalScoreTxt->SetText(AddCommasToInt(tournament.TotalScore()));
    if (cardsTxt) {
        cardsTxt->SetText(CharArray::CleanShared().Write(spent).Write(" / ").Write(total).View());
    }
    while (cardPrototype && cardsHolder && static_cast<int>(cards_.size()) < total) {
        cards_.push_back(assets_->InstantiateInjected(cardPrototype, cardsHolder));
        cards_.back()->Object().SetActive(true);
    }
    for (int i = 0; i < static_cast<int>(cards_.size()); ++i) {
        cards_[static_cast<size_t>(i)]->Populate(tournament.GetScoreAtIndex(i),
                                                 tournament.GetCardRankAtIndex(i));
    }
    SetAllActive(spent < total, freeCardsObjects);
    SetAllActive(spent >= total, noFreeCardsObjects);
    const Purchase clearing = Own().PayToRemoveBadScores();
    SetAllActive(clearing.CanBeHad(), canClearObjects);
    if (clearCost && clearing.CanBeHad()) clearCost->Set(clearing.Price);
}

void TrialCardTournamentPanelUi::TournamentButtonClicked() {
    if (!Tournament()) return;
    if (Own().TimeState() == TournamentTimeState::ENDED) return Claim();
    const auto& assets = TournamentUiOf(gameConfig_->Data());
    auto* dialog =
        ui_->AddDialogPrototypeFromAsset<TrialCardTournamentDialog>(assets.trialCardDialog());
    if (dialog) dialog->Populate(Own());
}

// A claim ends the tournament, unless nobody has told the place yet.
void TrialCardTournamentPanelUi::Claim() {
    const std::string name = Own().Name();
    const auto claimed = Own().ClaimRewards();
    if (claimed.Rewards) return metaUi_->ShowReward(claimed.Rewards);
    MetaUi::Message message{name, "", QZLang::Tran("button-continue", "Continue")};
    if (claimed.Place == 0) {
        message.Body = QZLang::Tran("tournament-place-unknown");
    } else {
        user_->Save();
        const std::string place(CharArray::CleanShared().WriteOrdinal(claimed.Place).View());
        message.Body = QZLang::Tran("tournament-no-reward", {{"place", place}});
    }
    metaUi_->Tell(message);
}

void TrialCardTournamentPanelUi::OnLeaderboardClicked(ButtonSymbol&) {
    if (!Tournament()) return;
    const auto& assets = TournamentUiOf(gameConfig_->Data());
    auto* dialog = ui_->AddDialogPrototypeFromAsset<TournamentLeaderboardDialog>(
        assets.trialCardRankingsDialog());
    if (dialog) dialog->Populate(Own());
}

}  // namespace grindle
