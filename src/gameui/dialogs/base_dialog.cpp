/*
 * Brings a dialog in and out with animations, and keeps the flags that decide which of them run.
 * OnStart plays the intro and OnIntroComplete marks the dialog as in; on the way out,
 * TransitionDialogOut either lets an outro play, whose end destroys the object, or leaves the rest
 * to the base class. Inject has to come before OnStart, or the shared intro is not found.
 */
#include "gameui/dialogs/base_dialog.h"

#include "app/config/game_config_handle.h"
#include "config/rules/ui_measures.h"
#include "engine/container/container.h"
#include "engine/ui/canvas/canvas_group.h"
#include "gameui/root/root_ui.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void BaseDialog::OnWake() {
    canvasGroup_ = &AddMissingComponent<CanvasGroup>(Object());
    if (closeBtn) closeBtn->Clicked.Add(Bind<&BaseDialog::OnCloseButtonClicked>(this));
    // Keeps the outro from starting by itself; PlayOutros triggers it.
    if (OutroAnimation) OutroAnimation->ActivationStyle = ActivationStyles::None;
}

void BaseDialog::Inject(Container& scope) {
    scope.Find(ui_, gameConfig_, assets_, screenChanged_);
}

void BaseDialog::OnStart() {
    wasSeen_ = true;
    const std::optional<ScreenInfo> screen = GetScreenInfo();
    if (screen && screenChanged_) screenChanged_->Dispatch(*screen);
    if (UseDefaultIntro && gameConfig_) {
        intro_ = Borrow(UiCommonOf(gameConfig_->Data()).dialogIntroAnimation());
    }
    if (!intro_) return OnIntroComplete();
    intro_->OnSequenceComplete.Add(Bind<&BaseDialog::OnIntroComplete>(this));
    intro_->OnTriggerSequence();
}

// A dialog that was hidden on its way in takes that way again.
void BaseDialog::OnIntroComplete() {
    // The order matters: a hidden dialog returns before isIn_ is set, so MovedDialogToTop can play
    // the intro again. The exchange lets OnTransitionedIn run a single time.
    if (!Object().Active() || std::exchange(isIn_, true)) return;
    OnTransitionedIn();
}

void BaseDialog::MovedToDialogQueue(bool hide) {
    QZBaseDialog::MovedToDialogQueue(hide && !PlaysByItself());
}

void BaseDialog::MovedDialogToTop(bool wasHidden) {
    QZBaseDialog::MovedDialogToTop(wasHidden);
    if (intro_ && !isIn_ && !intro_->IsPlaying()) intro_->OnTriggerSequence();
}

std::optional<ScreenInfo> BaseDialog::GetScreenInfo() const {
    return ScreenInfo{Object().name};
}

UIAnimSequence* BaseDialog::Borrow(const ScenoAsset* source) {
    return SharedUIAnimSequence::Borrow(Object(),
                                        assets_->Load<SharedUIAnimSequenceSource>(source));
}

void BaseDialog::CloseImmediate() {
    dontUseOutro_ = true;
    Close();
}

void BaseDialog::CloseFromBackground() {
    if (PlaysByItself()) return;
    if (!ui_ || ui_->Dialogs().CloseFromBackgroundLock.Unlocked()) Close();
}

void BaseDialog::TransitionDialogIn() {
    QZBaseDialog::TransitionDialogIn();
    canvasGroup_->interactable = true;
}

// A dialog that was hidden, or never shown, goes at once: nobody sees how.
void BaseDialog::TransitionDialogOut() {
    canvasGroup_->interactable = false;
    const bool isSeen = wasSeen_ && Object().Active();
    // Being moved out is not yet being closed, so an outro needs IsClosed() as well. After this
    // return the object lives on until OnOutroComplete destroys it.
    if (IsClosed() && isSeen && !dontUseOutro_ && PlayOutros()) return;
    QZBaseDialog::TransitionDialogOut();
}

// The outro that is over first ends the dialog.
bool BaseDialog::PlayOutros() {
    // An intro still under way would otherwise run alongside the outro.
    if (intro_) intro_->GetSequence()->Pause();
    UIAnimSequence* shared = nullptr;
    if (UseDefaultOutro && gameConfig_) {
        shared = Borrow(UiCommonOf(gameConfig_->Data()).dialogOutroAnimation());
    }
    for (UIAnimSequence* outro : {OutroAnimation, shared}) {
        if (!outro) continue;
        outro->OnSequenceComplete.Add(Bind<&BaseDialog::OnOutroComplete>(this));
        outro->OnTriggerSequence();
    }
    return OutroAnimation || shared;
}

}  // namespace grindle
