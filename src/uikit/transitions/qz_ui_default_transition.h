#pragma once

#include "uikit/transitions/qz_ui_transition.h"

namespace grindle {

class UiImage;

// Fades to black and back, by the clock on the wall: also while the game stands still. Serves where
// a program has no transitions of its own.
class QZUIDefaultTransition : public QZUITransition {
  public:
    static constexpr float FadeInTime = 0.5f;
    static constexpr float FadeOutTime = 0.75f;

    void OnWake() override;
    void OnUpdate() override;
    void FastForward() override;

  protected:
    void DoFadeIn(bool) override {}
    void DoFadeOut(bool) override {}

  private:
    UiImage* image_ = nullptr;
};

}  // namespace grindle
