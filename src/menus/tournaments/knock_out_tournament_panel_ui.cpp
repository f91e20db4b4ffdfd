#include "menus/tournaments/knock_out_tournament_panel_ui.h"

#include <algorithm>

#include "app/config/game_config_handle.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"
#include "engine/frame/engine.h"
#include "engine/ui/controls/scroll_view.h"
#include "foundation/text/char_array.h"
#include "foundation/text/qz_lang.h"
#include "gameui/root/root_ui.h"
#include "menus/tournaments/knock_out_tournament_dialog.h"
#include "meta/meta_ui.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "uikit/tracking/scroll_positions.h"

namespace grindle {
namespace {

// Provides as many copies as wanted, in place of another number of them.
template <class T>
void Provide(std::vector<T*>& views, int count, const T* prototype, SceneObject* container,
             const GameAssetLoader& assets) {
    if (!prototype || !container || static_cast<int>(views.size()) == count) return;
    for (T* view : std::exchange(views, {})) {
        view->Object().SetActive(false);  // it goes with this picture, but takes no room any more
        view->Object().Destroy();
    }
    for (int i = 0; i < count; ++i) {
        T* view = assets.InstantiateInjected(prototype, container);
        view->Object().SetActive(true);
        views.push_back(view);
    }
}

void ShowPrice(CurrencySymbol* symbol, const Purchase& purchase) {
    if (symbol && purchase.Give) symbol->Set(purchase.Price);
}

}  // namespace

void TournamentStepPanel::Populate(const PlayerKnockOutTournament& tournament, int prestigeIndex,
                                   int stepIndex, int playerStep) const {
    SetAllActive(stepIndex < playerStep, completeObjects);
    SetAllActive(stepIndex == playerStep, currentObjects);
    SetAllActive(stepIndex > playerStep, notCompletedObjects);
    if (stepTxt) stepTxt->SetText(CharArray::CleanShared().Write(stepIndex + 1).View());
    if (reward) reward->Populate(tournament.GetRewardsAt(prestigeIndex, stepIndex + 1));
}

void KnockOutTournamentPanelUi::OnCreate() {
    HideIfParented(stepPrototype, &Object());
    HideIfParented(lifePrototype, &Object());
    HideIfParented(rewardPrototype, &Object());
}

BaseTournamentPanelUi::Facts KnockOutTournamentPanelUi::GetFacts() const {
    const PlayerKnockoutTournamentTO& data = Own().Read();
    return {data.enrolled,      data.atPosition,          data.numberOfLives,
            data.prestigeIndex, data.numberOfLivesBought, data.claimedRewardPosition};
}

void KnockOutTournamentPanelUi::Draw() {
    const PlayerKnockOutTournament& tournament = Own();
    SetAllActive(tournament.IsEnrolledInTournament(), enrolledObjects);
    SetAllActive(!tournament.IsEnrolledInTournament(), notEnrolledObjects);
    SetAllActive(tournament.HasLivesLeft(), livesLeftObjects);
    const bool isOver = tournament.HasFinishedCurrentSequence();
    SetAllActive(tournament.IsEnrolledInTournament() && !tournament.HasLivesLeft() && !isOver,
                 noLivesObjects);
    const bool isFollowed = tournament.CanPrestigeTournament();
    SetAllActive(isOver && isFollowed, completedObjects);
    SetAllActive(isOver && !isFollowed, allCompletedObjects);
    SetAllActive(!isOver && isFollowed, nextLadderObjects);
    // Who has just paid for this ladder is not asked to pay for the next one.
    SetAllActive(isFollowed && (isOver || !tournament.HasLivesLeft()), canPrestigeObjects);
    SetActiveIfExists(prestigeTxt,
                      tournament.IsEnrolledInTournament() && tournament.GetNumberOfSequences() > 1);
    if (prestigeTxt) {
        const std::string index = std::to_string(tournament.GetPrestigeInTournament());
        prestigeTxt->SetText(QZLang::Tran("tournament-prestige", {{"index", index}}));
    }
    if (stepTxt) {
        const int steps = std::max(0, tournament.GetNumberOfStepsInTournament());
        stepTxt->SetText(CharArray::CleanShared()
                             .Write(std::clamp(tournament.GetStepInTournament(), 0, steps))
                             .Write(" / ")
                             .Write(steps)
                             .View());
    }
    DrawSteps();
    DrawLives();
    DrawRewards();
    DrawPrices();
}

void KnockOutTournamentPanelUi::DrawSteps() {
    const PlayerKnockOutTournament& tournament = Own();
    const int count = std::max(0, tournament.GetNumberOfStepsInTournament());
    Provide(steps_, count, stepPrototype, stepContainer, *assets_);
    const int ladder = std::max(0, tournament.GetPrestigeInTournament());
    for (size_t i = 0; i < steps_.size(); ++i) {
        steps_[i]->Populate(tournament, ladder, static_cast<int>(i),
                            tournament.GetStepInTournament());
    }
    // The ladder is scrolled to the next step, also when it is long.
    auto* view = stepContainer ? GetComponentInParents<ScrollView>(*stepContainer, false) : nullptr;
    if (!view || steps_.empty()) return;
    GetEngine().ui.layout.Now(*view->content);
    const int next = std::clamp(tournament.GetStepInTournament(), 0, count - 1);
    const auto& step = *steps_[static_cast<size_t>(next)]->Object().Get<UiRect>();
    view->SetPosition({ScrollPositionFor(*view, step, 0.5f, 0), 0});
}

void KnockOutTournamentPanelUi::DrawLives() {
    const PlayerKnockOutTournament& tournament = Own();
    const int held = std::max(0, tournament.GetNumberOfLivesInTournament());
    Provide(lives_, tournament.GetNumStartingLives(), lifePrototype, lifeContainer, *assets_);
    for (size_t i = 0; i < lives_.size(); ++i) {
        SetAllActive(static_cast<int>(i) < held, lives_[i]->activeObjects);
    }
    if (livesTxt) livesTxt->SetText(CharArray::CleanShared().Write("x").Write(held).View());
}

void KnockOutTournamentPanelUi::DrawRewards() const {
    const PlayerKnockOutTournament& tournament = Own();
    if (nextReward) {
        nextReward->Populate(tournament.GetRewardsAt(tournament.GetPrestigeInTournament(),
                                                     tournament.GetNextClaimablePosition()));
    }
    if (!rewardPrototype || !rewardContainer) return;
    DestroyChildren(rewardContainer, true);
    for (const RewardTemplate* reward : tournament.GetEligiableRewards()) {
        assets_->InstantiateInjected(rewardPrototype, rewardContainer)->Populate(reward);
    }
}

void KnockOutTournamentPanelUi::DrawPrices() const {
    PlayerKnockOutTournament& tournament = Own();
    const Money* entry = tournament.GetCostToEnroll();  // also before it begins
    SetActiveIfExists(enrolCost, entry != nullptr);
    if (enrolCost && entry) enrolCost->Set(*entry);
    ShowPrice(prestigeCost, tournament.PrestigeTournament());
    const Purchase life = tournament.BuyLife();
    ShowPrice(lifeCost, life);
    SetActiveIfExists(buyLifeBtn, life.CanBeHad());
}

// A tap claims one step.
void KnockOutTournamentPanelUi::TournamentButtonClicked() {
    if (!Tournament()) return;
    if (const auto rewards = Own().ClaimNextClaimableReward()) return metaUi_->ShowReward(rewards);
    const auto& assets = TournamentUiOf(gameConfig_->Data());
    auto* dialog =
        ui_->AddDialogPrototypeFromAsset<KnockOutTournamentDialog>(assets.knockoutDialog());
    if (dialog) dialog->Populate(Own());
}

}  // namespace grindle
