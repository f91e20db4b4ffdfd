#include "match/ending/round_ending_screen.h"

#include "app/signals/scene_signals.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "foundation/text/qz_lang.h"
#include "gameui/root/game_root_ui.h"
#include "gameui/root/root_ui.h"
#include "match/ending/next_round_text.h"
#include "match/runtime/next_match_handler.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "uikit/controls/struck_button.h"

namespace grindle {

void RoundEndingScreen::Inject(Container& scope) {
    BaseDialog::Inject(scope);
    scope.Get(handler_, mainMenu_, nextMatch_);
}

void RoundEndingScreen::OnInjected() {
    if (leaveButton) leaveButton->Clicked.Add(Bind<&RoundEndingScreen::OnLeaveClicked>(this));
    if (nextButton) nextButton->Clicked.Add(Bind<&RoundEndingScreen::OnNextClicked>(this));
}

void RoundEndingScreen::SetCanStayInRoom(bool canStay) const {
    SetAllActive(canStay, canStayInRoomElements);
    SetAllActive(!canStay, aloneElements);
}

ButtonSymbol* RoundEndingScreen::ButtonForEnter() const {
    return IsOver() ? leaveButton : nextButton;
}

// A tournament in which the player has nothing left to win is over: only the way out is left.
bool RoundEndingScreen::IsOver() const {
    return !handler_->MayGoOn();
}

// The buttons that lead on lie behind dialogs that have to be read, but not behind one that plays
// by itself, from its first picture until it has faded.
void RoundEndingScreen::OnLateUpdate() {
    const GameRootUI& root = ui_->GameUi();
    const auto* dialog = dynamic_cast<const BaseDialog*>(ui_->Dialogs().CurrentDialog());
    if (!dialog && root.DialogLayer().Children().size() > 1) return;
    const bool isShow = dialog && dialog->PlaysByItself();
    Object().SetParent(&(isShow ? root.DialogLayer() : root.HudLayer()), false);
}

void RoundEndingScreen::OnUpdate() {
    if (IsOver()) SetActiveIfExists(nextButton, false);
    if (nextButton) {
        nextButton->SetInteractivity(handler_->UserAwaitsOthers() ? Interactivities::Disabled
                                                                  : Interactivities::Enabled);
    }
    if (!nextRoundTxt) return;
    const std::string left = GetNextRoundInTimeString(NextRoundStartTime, GetEngine().time.real);
    nextRoundTxt->SetText(left.empty() ? left : QZLang::Tran("hud-next-round", {{"time", left}}));
}

void RoundEndingScreen::CloseFromEscKey() {
    if (leaveButton) Strike(*leaveButton);
}

void RoundEndingScreen::OnLeaveClicked(ButtonSymbol&) {
    // The player may still join those who go on together when he is in the menu.
    if (handler_->GetTimeLeftToNextMatch().count() <= 0) handler_->UserExitedMatch();
    mainMenu_->Dispatch();
}
void RoundEndingScreen::OnNextClicked(ButtonSymbol&) {
    nextMatch_->Dispatch();
}

}  // namespace grindle
