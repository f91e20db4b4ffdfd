/*
 * Draws the panel of a tournament and starts its match. PopulateFromBase fills in the name,
 * description and images, forgets what was drawn before and calls OnUpdate to draw the rest at
 * once. From then on OnUpdate renews the countdowns each time, but everything else just when the
 * time state or the facts have changed.
 */
#include "menus/tournaments/base_tournament_panel_ui.h"

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "foundation/text/char_replacer.h"
#include "foundation/text/qz_lang.h"
#include "menus/start/game_starting_utils.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {
namespace {

// An end that is so far away is none.
constexpr std::chrono::hours kNever(24 * 365);

// A time that has run out, or one of 8760 hours or more, empties the label, so no old countdown is
// left standing.
void ShowTime(Label* label, const char* textId, std::chrono::milliseconds left) {
    if (!label) return;
    CharArray& text = CharArray::CleanShared();
    if (left.count() > 0 && left < kNever) {
        WriteReplaced(text, QZLang::Tran(textId), CharReplacer::CleanShared().Bind("time", left));
    }
    label->SetText(text.View());
}

}  // namespace

void BaseTournamentPanelUi::OnStart() {
    if (playBtn) playBtn->Clicked.Add(Bind<&BaseTournamentPanelUi::OnPlayLevelClicked>(this));
}

void BaseTournamentPanelUi::Inject(Container& scope) {
    scope.Get(assets_, gameConfig_, metaUi_, ui_);
    // The starter is tested for null at the click, so the panel can be drawn without one.
    scope.Find(starter_);
}

void BaseTournamentPanelUi::PopulateFromBase(IPlayerTournament& tournament) {
    tournament_ = &tournament;
    // Another tournament can have the same state and facts as the last one. Without the reset it
    // would be taken for drawn already.
    drawnState_.reset();
    hasNextRound_ = HasNextRound(gameConfig_->Data(), tournament.BaseTemplate());
    if (nameTxt) nameTxt->SetText(tournament.Name());
    if (descTxt) descTxt->SetText(tournament.Description());
    // Without an icon the image is hidden, or it would go on showing that of the previous
    // tournament.
    SetActiveIfExists(iconImg, tournament.UiIcon() != nullptr);
    if (iconImg && tournament.UiIcon()) {
        iconImg->SetSprite(assets_->Load<Sprite>(tournament.UiIcon()));
    }
    SetActiveIfExists(pictureImg, tournament.UiImage() != nullptr);
    if (pictureImg && tournament.UiImage()) {
        pictureImg->SetSprite(assets_->Load<Sprite>(tournament.UiImage()));
    }
    OnUpdate();
}

void BaseTournamentPanelUi::OnUpdate() {
    if (!tournament_) return;
    DrawTimeLefts(tournament_->Date());
    const TournamentTimeState state = tournament_->TimeState();
    const Facts facts = GetFacts();
    // An empty drawnState_ equals no state, so the first pass after a reset gets through. Whatever
    // is drawn below must depend on the state or the facts, or its changes go unseen.
    if (drawnState_ == state && drawn_ == facts) return;
    drawnState_ = state;
    drawn_ = facts;
    RefreshStateContainers(state);
    SetActiveIfExists(playBtn, tournament_->CanPlay());
    const std::string missing = tournament_->MissingRequirement();
    if (requirementTxt) requirementTxt->SetText(missing);
    SetActiveIfExists(requirementTxt, !missing.empty());
    Draw();
}

void BaseTournamentPanelUi::DrawTimeLefts(DateTime now) const {
    const TournamentTemplate& tournament = tournament_->BaseTemplate();
    ShowTime(timeToStartTxt, "tournament-starts", tournament.startDateTime() - now);
    ShowTime(timeToEndTxt, hasNextRound_ ? "tournament-ends-round" : "tournament-ends",
             GetEndTime(tournament) - now);
}

void BaseTournamentPanelUi::RefreshStateContainers(TournamentTimeState state) const {
    using enum TournamentTimeState;
    SetAllActive(state == TEASE, teaseObjects);
    SetAllActive(state == ACTIVE, activeObjects);
    SetAllActive(state == ENDED, endedObjects);
    // An ended tournament shows this list together with the one above. An object that is in
    // several lists keeps what the last call gave it, so the order of the calls counts.
    SetAllActive(state == ACTIVE || state == ENDED, activeOrEndedObjects);
}

void BaseTournamentPanelUi::OnPlayLevelClicked(ButtonSymbol&) {
    if (tournament_ && starter_) starter_->StartTournamentLevel(*tournament_.Get());
}

}  // namespace grindle
