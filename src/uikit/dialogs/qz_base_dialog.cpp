#include "uikit/dialogs/qz_base_dialog.h"

#include "engine/frame/engine.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "uikit/root/qz_root_ui.h"

namespace grindle {

// The key that has opened it is still pressed in its first frame. Under a cover keys do nothing.
void QZBaseDialog::OnUpdate() {
    if (!std::exchange(wasShown_, true) || closed_) return;
    const Input& input = GetEngine().input;
    if (!input.Pressed(Key::Escape) && !input.Pressed(Key::Back)) return;
    const auto* root = GetComponentInParents<QZRootUI>(Object(), false);
    if (!root || !root->InteractionLocked()) CloseFromEscKey();
}

void QZBaseDialog::Close() {
    if (std::exchange(closed_, true)) return;
    OnCloseStart();
    TransitionDialogOut();
    Closed.Dispatch(*this);
}

void QZBaseDialog::MovedToDialogQueue(bool hide) {
    if (hide) TransitionDialogOut();
}
void QZBaseDialog::MovedDialogToTop(bool wasHidden) {
    if (wasHidden) TransitionDialogIn();
}

void QZBaseDialog::TransitionDialogIn() {
    Object().SetActive(true);
}
void QZBaseDialog::TransitionDialogOut() {
    if (closed_) {
        Object().Destroy();
    } else {
        Object().SetActive(false);
    }
}

}  // namespace grindle
