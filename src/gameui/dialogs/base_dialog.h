#pragma once

#include <optional>

#include "app/signals/screen_changed_signal.h"
#include "uikit/controls/button_symbol.h"
#include "uikit/dialogs/qz_base_dialog.h"
#include "uikit/sequences/shared_ui_anim_sequence.h"

namespace grindle {

class CanvasGroup;
class Container;
class GameAssetLoader;
class GameConfigHandle;
class RootUI;
struct ScenoAsset;

// What all dialogs of the game have in common: they come and go in the same way, unless their
// prototype has one of its own; they may have a button that closes them; and they tell that they
// are shown.
class BaseDialog : public QZBaseDialog {
  public:
    UIAnimSequence* OutroAnimation = nullptr;
    bool UseDefaultIntro = true;
    bool UseDefaultOutro = true;
    ButtonSymbol* closeBtn = nullptr;

    // Closes the dialog without its outro.
    void CloseImmediate();
    // Closes the dialog, also by the back key. Not while somebody holds CloseFromBackgroundLock.
    void CloseFromBackground() override;

    // Whether the dialog plays something that ends by itself. Nobody closes it meanwhile, and it
    // stays in sight behind others, since what is hidden stands still.
    virtual bool PlaysByItself() const { return false; }
    bool HasComeIn() const override { return isIn_; }
    void MovedToDialogQueue(bool hide) override;
    void MovedDialogToTop(bool wasHidden) override;

    void OnWake() override;
    void Inject(Container& scope) override;
    void OnStart() override;

    static constexpr auto Fields() {
        using B = BaseDialog;
        return FieldsOf<&B::OutroAnimation, &B::UseDefaultIntro, &B::UseDefaultOutro, &B::closeBtn>(
            QZBaseDialog::Fields());
    }

  protected:
    // To be told once: the intro is over, or there is none, and the dialog is seen.
    virtual void OnTransitionedIn() {}
    // The name of its screen: that of its object, unless a dialog knows better; or none.
    virtual std::optional<ScreenInfo> GetScreenInfo() const;
    virtual void OnCloseButtonClicked(ButtonSymbol&) { Close(); }

    void TransitionDialogIn() override;
    void TransitionDialogOut() override;

    // The dialog's services; null when it was made without any.
    RootUI* ui_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    GameAssetLoader* assets_ = nullptr;

  private:
    void OnIntroComplete();
    void OnOutroComplete() { Object().Destroy(); }
    UIAnimSequence* Borrow(const ScenoAsset* source);
    // Plays whatever outros there are; false when there is none.
    bool PlayOutros();

    ScreenChangedSignal* screenChanged_ = nullptr;
    CanvasGroup* canvasGroup_ = nullptr;
    UIAnimSequence* intro_ = nullptr;
    bool wasSeen_ = false;
    bool isIn_ = false;
    bool dontUseOutro_ = false;
};

}  // namespace grindle
