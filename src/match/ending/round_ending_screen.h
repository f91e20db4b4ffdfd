#pragma once

#include "engine/ui/graphics/label.h"
#include "gameui/dialogs/base_dialog.h"

namespace grindle {

class LoadMainMenuSignal;
class NextMatchHandler;
class NextMatchSignal;

// Stays until the next match begins: counts down to it, and lets the player leave, or go on at once
// when nobody waits for him. Escape leaves, Enter goes on.
class RoundEndingScreen : public BaseDialog {
  public:
    ButtonSymbol* leaveButton = nullptr;
    ButtonSymbol* nextButton = nullptr;
    Label* nextRoundTxt = nullptr;
    std::vector<SceneObject*> canStayInRoomElements;
    std::vector<SceneObject*> aloneElements;  // for who plays without others

    double NextRoundStartTime = 0;  // by the engine's wall clock
    void SetCanStayInRoom(bool canStay) const;

    bool HasComeIn() const override { return true; }  // it is no dialog that has to be read
    ButtonSymbol* ButtonForEnter() const override;
    void CloseFromEscKey() override;

    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnUpdate() override;
    void OnLateUpdate() override;

    static constexpr auto Fields() {
        using R = RoundEndingScreen;
        return FieldsOf<&R::leaveButton, &R::nextButton, &R::nextRoundTxt,
                        &R::canStayInRoomElements, &R::aloneElements>(BaseDialog::Fields());
    }

  private:
    bool IsOver() const;
    void OnLeaveClicked(ButtonSymbol&);
    void OnNextClicked(ButtonSymbol&);

    NextMatchHandler* handler_ = nullptr;
    LoadMainMenuSignal* mainMenu_ = nullptr;
    NextMatchSignal* nextMatch_ = nullptr;
};

}  // namespace grindle
