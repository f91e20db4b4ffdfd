/*
 * Runs a timed animation through hooks that subclasses fill, and then closes the dialog. The time
 * is game time, and coming back from hiding starts it again from the beginning, provided it was
 * started before.
 */
#include "gameui/dialogs/animated_closable_dialog.h"

#include "engine/frame/engine.h"

namespace grindle {

void AnimatedClosableDialog::OnWake() {
    BasicDialog::OnWake();
    SetCloseOnBackgroundClick();
}

TaskletPtr AnimatedClosableDialog::StartAnimation() {
    begun_ = true;
    return StartRoutine(Animate());
}

void AnimatedClosableDialog::MovedDialogToTop(bool wasHidden) {
    BasicDialog::MovedDialogToTop(wasHidden);
    if (wasHidden && begun_) StartAnimation();
}

Routine AnimatedClosableDialog::Animate() {
    AnimationStart();
    const double end = GetEngine().time.game + GetDurationSecs();
    while (GetEngine().time.game < end) {
        // A dialog closed meanwhile skips AnimationComplete and the second Close.
        if (IsClosed()) co_return;
        AnimationUpdate();
        co_await EndOfFrame{};
    }
    AnimationComplete();
    Close();
}

}  // namespace grindle
