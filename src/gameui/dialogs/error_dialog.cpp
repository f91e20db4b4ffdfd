/*
 * Builds and runs the message shown on a failure. Show makes the object from its prototype and
 * fills it; OnStart then locks the rest of the interface and connects the button, and CloseClicked
 * lets go of the lock, destroys the dialog and calls for the restart. Enter acts as a press of the
 * button.
 */
#include "gameui/dialogs/error_dialog.h"

#include "engine/frame/engine.h"
#include "engine/prototypes/prototypes.h"
#include "engine/services/device.h"
#include "foundation/text/qz_lang.h"
#include "uikit/controls/struck_button.h"
#include "uikit/root/qz_root_ui.h"

namespace grindle {

ErrorDialog* ErrorDialog::Show(Engine& engine, Prototypes& prototypes, Device& device,
                               const Message& message, std::function<void()> forceRestart) {
    const SceneObject* prototype = prototypes.Find("ui/error_dialog");
    if (!prototype) return nullptr;
    SceneObject& object = engine.Instantiate(*prototype);
    engine.scenes.Keep(object);
    auto& dialog = *object.Get<ErrorDialog>();
    dialog.device_ = &device;
    dialog.actionUrl_ = message.actionUrl;
    dialog.forceRestart_ = std::move(forceRestart);
    if (dialog.messageTxt) dialog.messageTxt->SetText(message.text);
    if (!dialog.closeBtn) return &dialog;
    // A given text wins. Otherwise "Try again" needs both an empty link and restartOnError; a
    // message with a link says "Continue" even if restartOnError is set.
    if (!message.btnText.empty()) {
        dialog.closeBtn->SetText(message.btnText);
    } else if (message.actionUrl.empty() && message.restartOnError) {
        dialog.closeBtn->SetText(QZLang::Tran("button-try-again", "Try again"));
    } else {
        dialog.closeBtn->SetText(QZLang::Tran("button-continue", "Continue"));
    }
    return &dialog;
}

void ErrorDialog::OnStart() {
    if (auto* root = GetEngine().scenes.FindFirst<QZRootUI>())
        othersLock_ = root->LockInteraction();
    if (closeBtn) closeBtn->Clicked.Add(Bind<&ErrorDialog::CloseClicked>(this));
}

void ErrorDialog::OnStruck(Key key) {
    if (key == Key::Enter && closeBtn) Strike(*closeBtn);
}

void ErrorDialog::CloseClicked(ButtonSymbol& button) {
    // Disabled first, so that a second press cannot open the link and restart again.
    button.SetInteractivity(Interactivities::Disabled);
    device_->OpenLink(actionUrl_);
    othersLock_ = nullptr;
    Object().Destroy();
    if (forceRestart_) forceRestart_();
}

}  // namespace grindle
