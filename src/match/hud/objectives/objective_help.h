#pragma once

#include "gameui/dialogs/base_dialog.h"

namespace grindle {

// Opens the explanation of what there is to do.
class ObjectiveHelpButton : public Component {
  public:
    ButtonSymbol* helpButton = nullptr;
    SceneObject* prototype = nullptr;  // the prototype of the dialog

    void Inject(Container& scope) override;
    void OnInjected() override;

    static constexpr auto Fields() {
        return FieldsOf<&ObjectiveHelpButton::helpButton, &ObjectiveHelpButton::prototype>();
    }

  private:
    void OnClicked(ButtonSymbol&);

    Container* scope_ = nullptr;
    RootUI* rootUI_ = nullptr;
};

class ObjectiveHelpDialog : public BaseDialog {
  public:
    ButtonSymbol* closeButton = nullptr;

    void OnStart() override;

    static constexpr auto Fields() {
        return FieldsOf<&ObjectiveHelpDialog::closeButton>(BaseDialog::Fields());
    }
};

}  // namespace grindle
