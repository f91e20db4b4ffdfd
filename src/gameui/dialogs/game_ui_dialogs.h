#pragma once

#include "engine/tweens/tween.h"
#include "foundation/locks/qz_locker.h"
#include "uikit/dialogs/qz_ui_dialogs.h"

namespace grindle {

// The game's dialogs: the background behind them fades in with the first and out with the last.
class GameUiDialogs : public QZUIDialogs {
  public:
    float BackgroundFadeInSecs = 0.2f;
    float BackgroundFadeOutSecs = 0.15f;

    // Keeps dialogs open: while somebody holds it, no click beside one and no back key closes it.
    QZLocker<> CloseFromBackgroundLock;

    static constexpr auto Fields() {
        using G = GameUiDialogs;
        return FieldsOf<&G::BackgroundFadeInSecs, &G::BackgroundFadeOutSecs>(QZUIDialogs::Fields());
    }

  protected:
    void ShowBackground() override;
    void HideBackground() override;

  private:
    // Fades the background from whatever it has reached.
    TweenPtr FadeTo(float alpha, float seconds);

    TweenPtr bgTweener_;
};

}  // namespace grindle
