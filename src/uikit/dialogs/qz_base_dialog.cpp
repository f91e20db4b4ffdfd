/*
 * Answers keys for a dialog and takes it in and out of sight. Going out is one transition for two
 * cases: a dialog that has closed is destroyed, one that only waits is switched off.
 */
#include "uikit/dialogs/qz_base_dialog.h"

#include "engine/objects/scene_object.h"
#include "uikit/controls/button_symbol.h"
#include "uikit/controls/struck_button.h"

namespace grindle {

void QZBaseDialog::OnStruck(Key key) {
    if (!HasComeIn()) return;
    if (key == Key::Escape) return CloseFromEscKey();
    ButtonSymbol* button = key == Key::Enter ? ButtonForEnter() : nullptr;
    if (button) Strike(*button);
}

ButtonSymbol* QZBaseDialog::ButtonForEnter() const {
    std::vector<ButtonSymbol*> buttons;
    Object().FindAll(buttons);
    // With two buttons of which one is disabled or covered, the other is left and Enter strikes
    // it.
    std::erase_if(buttons, [](const ButtonSymbol* button) { return !IsWithinReach(*button); });
    return buttons.size() == 1 ? buttons[0] : nullptr;
}

void QZBaseDialog::Close() {
    // Set before all else, so that a Close from within OnCloseStart or a Closed listener ends
    // here, and TransitionDialogOut destroys the object.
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
