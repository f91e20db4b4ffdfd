/*
 * Follows the next-match handler each frame to switch between the elements for waiting together
 * and for being alone, and closes once the player is no longer joined.
 */
#include "match/ending/next_match_waiting_dialog.h"

#include "engine/container/container.h"
#include "gameui/root/root_ui.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void NextMatchWaitingDialog::Inject(Container& scope) {
    BaseDialog::Inject(scope);
    scope.Find(handle_);
}

void NextMatchWaitingDialog::OnInjected() {
    if (nextButton && handle_) {
        nextButton->Clicked.Add(Bind<&NextMatchWaitingDialog::OnNextClicked>(this));
    }
}

void NextMatchWaitingDialog::OnUpdate() {
    if (!handle_) return;
    if (handle_->UserJoinedNextMatch()) {
        const bool isAlone = !handle_->UserAwaitsOthers();
        SetAllActive(!isAlone, togetherElements);
        SetAllActive(isAlone, aloneElements);
    } else if (!ui_->Transitions().Transitioning()) {
        Close();
    }
}

void NextMatchWaitingDialog::OnCloseStart() {
    // When OnUpdate closes the dialog the player has already left, so only a closing by his own
    // hand cancels here.
    if (handle_ && handle_->UserJoinedNextMatch()) handle_->UserCancelNextMatch();
}

}  // namespace grindle
