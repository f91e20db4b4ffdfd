#include "match/ending/next_match_waiting_dialog.h"

#include "engine/container/container.h"
#include "gameui/root/root_ui.h"
#include "match/runtime/next_match_handler.h"

namespace grindle {

void NextMatchWaitingDialog::Inject(Container& scope) {
    BaseDialog::Inject(scope);
    scope.Find(handle_);
}

void NextMatchWaitingDialog::OnUpdate() {
    if (!handle_ || handle_->UserJoinedNextMatch() || ui_->Transitions().Transitioning()) return;
    Close();
}

void NextMatchWaitingDialog::OnCloseStart() {
    if (handle_ && handle_->UserJoinedNextMatch()) handle_->UserCancelNextMatch();
}

}  // namespace grindle
