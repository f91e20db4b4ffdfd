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
    if (TryShow() || !retryAfterOther || !lightboxes_) return;
    isInDialog_ =
        ui_->Dialogs().HasDialog() && GetComponentInParents<QZBaseDialog>(Object(), true);
    needToListenForClose_ = true;
    Listen();
}
void LightboxTutorial::OnEnable() {
    if (needToListenForClose_) Listen();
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

bool LightboxTutorial::TryShow() {
    if (!lightboxes_ || stepElement.empty() || !buttonToHilight) return false;
    const bool isShown = lightboxes_->TryShow(stepElement, *buttonToHilight);
    if (isShown) needToListenForClose_ = false;
    return isShown;
}

void LightboxTutorial::OnOtherClosed() {
    if (needToListenForClose_) StartRoutine(Retry());
}

// What comes next may open right after what has closed.
Routine LightboxTutorial::Retry() {
    co_await NextFrame{};
    co_await NextFrame{};
    if (needToListenForClose_ && (isInDialog_ || !ui_->Dialogs().HasDialog())) TryShow();
}

}  // namespace grindle
