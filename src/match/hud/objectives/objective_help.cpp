#include "match/hud/objectives/objective_help.h"

#include "engine/container/container.h"
#include "gameui/root/root_ui.h"

namespace grindle {

void ObjectiveHelpButton::Inject(Container& scope) {
    scope_ = &scope;
    scope.Get(rootUI_);
}

void ObjectiveHelpButton::OnInjected() {
    if (helpButton && prototype) {
        helpButton->Clicked.Add(Bind<&ObjectiveHelpButton::OnClicked>(this));
    }
}

void ObjectiveHelpButton::OnClicked(ButtonSymbol&) {
    rootUI_->Dialogs().AddDialogPrototype(prototype, scope_);
}

void ObjectiveHelpDialog::OnStart() {
    BaseDialog::OnStart();
    // The button may be the one that every dialog has, and already be listened to.
    if (closeButton)
        closeButton->Clicked.AddUnique(Bind<&ObjectiveHelpDialog::OnCloseButtonClicked>(this));
}

}  // namespace grindle
