#pragma once

#include "engine/ui/graphics/label.h"
#include "foundation/locks/qz_locker.h"
#include "uikit/controls/button_symbol.h"
#include "uikit/sequences/ui_anim_sequence.h"

namespace grindle {

class GameConfigHandle;
class NextMatchHandler;
class TutorialLightbox;

// The offer to play on after a match, on its ending and back in the menu: how long the others wait,
// how many come along, and what the player can say to that. It leaves when there is nothing to wait
// for any more.
class NextMatchJoinUi : public Component {
  public:
    Label* timeLeftTxt = nullptr;  // all parts are optional
    Label* playersTxt = nullptr;
    ButtonSymbol* joinBtn = nullptr;
    ButtonSymbol* cancelBtn = nullptr;  // in place of joinBtn, once he has joined
    ButtonSymbol* hideBtn = nullptr;
    float timeRunningOutSecs = 0;
    UIAnimSequence* timeRunningOutAni = nullptr;
    UIAnimSequence* timeRanOutAnim = nullptr;
    UIAnimSequence* joinedAnim = nullptr;

    void OnCreate() override;
    void Inject(Container& scope) override;
    void OnStart() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using N = NextMatchJoinUi;
        return FieldsOf<&N::timeLeftTxt, &N::playersTxt, &N::joinBtn, &N::cancelBtn, &N::hideBtn,
                        &N::timeRunningOutSecs, &N::timeRunningOutAni, &N::timeRanOutAnim,
                        &N::joinedAnim>();
    }

  private:
    // Updates the panel. False when there is nothing to wait for any more.
    bool UpdateState();
    void Leave();
    void OnLeft();
    void OnJoinClicked(ButtonSymbol& button);
    void OnCancelClicked(ButtonSymbol& button);
    void OnHideClicked(ButtonSymbol&);

    GameConfigHandle* gameConfig_ = nullptr;
    NextMatchHandler* nextMatchHandle_ = nullptr;  // none outside of a session
    TutorialLightbox* lightboxes_ = nullptr;       // none outside of a session
    std::shared_ptr<QZLockToken> noLightbox_;      // a lightbox would stand in front of the panel
};

}  // namespace grindle
