#include "gameui/guidance/lightbox_tutorial.h"

#include "engine/container/container.h"
#include "gameui/guidance/tutorial_lightbox.h"
#include "gameui/root/root_ui.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void LightboxTutorial::Inject(Container& scope) {
    scope.Get(ui_);
    scope.Find(lightboxes_);
}

void LightboxTutorial::OnStart() {
    if (!lightboxes_) return;
    isInDialog_ = ui_->Dialogs().HasDialog() && GetComponentInParents<QZBaseDialog>(Object(), true);
    needToListenForClose_ = retryAfterOther;
    if (retryAfterOther) Listen();
    StartRoutine(AskOnceSeen());
}
// A lightbox or dialog may have closed while the button was hidden.
void LightboxTutorial::OnEnable() {
    if (!needToListenForClose_) return;
    Listen();
    OnOtherClosed();
}
void LightboxTutorial::OnDisable() {
    lightboxCloses_ = {};
    dialogsClose_ = {};
}

void LightboxTutorial::Listen() {
    const auto closed = Bind<&LightboxTutorial::OnOtherClosed>(this);
    lightboxCloses_ = Connection(lightboxes_->LightBoxClosed, closed);
    dialogsClose_ = Connection(ui_->Dialogs().LastDialogClosed, closed);
}

void LightboxTutorial::TryShow() {
    if (stepElement.empty() || !buttonToHilight) return;
    if (lightboxes_->TryShow(stepElement, *buttonToHilight)) needToListenForClose_ = false;
}

void LightboxTutorial::OnOtherClosed() {
    if (needToListenForClose_) StartRoutine(AskOnceSeen());
}

// A lightbox waits for covers and dialogs, or it would stand in front of what hides its button.
// What comes next may open right after what has closed.
Routine LightboxTutorial::AskOnceSeen() {
    co_await NextFrame{};
    co_await NextFrame{};
    const auto isReady = [this] {
        const bool isFree = isInDialog_ ? lightboxes_->Lock.Unlocked() : lightboxes_->IsFree();
        return Running() && isFree &&
               (!buttonToHilight || TutorialLightbox::HasCome(*buttonToHilight));
    };
    while (!isReady()) co_await NextFrame{};
    TryShow();
}

}  // namespace grindle
