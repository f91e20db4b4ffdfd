#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/label.h"
#include "uikit/dialogs/qz_base_dialog.h"

namespace grindle {

class IMultiplayerMatchmaking;
class LoadMainMenuSignal;
class NextMatchSignal;

// Stays until the next match begins: counts down to it, and lets the player leave, or go on at once
// when nobody waits for him.
class RoundEndingScreen : public QZBaseDialog {
  public:
    Button* leaveButton = nullptr;
    Button* nextButton = nullptr;
    Label* nextRoundTxt = nullptr;
    std::vector<SceneObject*> canStayInRoomElements;
    std::vector<SceneObject*> aloneElements;  // for who plays without others

    double NextRoundStartTime = 0;  // on the wall, as the engine counts it
    void SetCanStayInRoom(bool canStay) const;

    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using R = RoundEndingScreen;
        return FieldsOf<&R::leaveButton, &R::nextButton, &R::nextRoundTxt,
                        &R::canStayInRoomElements, &R::aloneElements>(QZBaseDialog::Fields());
    }

  private:
    void OnLeaveClicked();
    void OnNextClicked();

    IMultiplayerMatchmaking* multiplayer_ = nullptr;
    LoadMainMenuSignal* mainMenu_ = nullptr;
    NextMatchSignal* nextMatch_ = nullptr;
};

}  // namespace grindle
