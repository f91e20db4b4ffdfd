#pragma once

#include "gameui/dialogs/base_dialog.h"

namespace grindle {

class GameWorld;
class LoadMainMenuSignal;

// Stands at the end of a lesson. Its button ends the match for everybody in it, through the script.
class TutorialCompleteDialog : public BaseDialog {
  public:
    ButtonSymbol* closeButton = nullptr;
    std::string completeSound = "round-won";

    void EndWorld();

    void Inject(Container& scope) override;
    void OnStart() override;
    void CloseFromBackground() override {}  // only by its button

    static constexpr auto Fields() {
        using T = TutorialCompleteDialog;
        return FieldsOf<&T::closeButton, &T::completeSound>(BaseDialog::Fields());
    }

  private:
    void OnClicked(ButtonSymbol&) { EndWorld(); }

    GameWorld* world_ = nullptr;
    LoadMainMenuSignal* mainMenu_ = nullptr;
};

}  // namespace grindle
