#pragma once

#include "engine/tweens/tween.h"
#include "engine/ui/canvas/canvas_group.h"
#include "uikit/sequences/ui_anim_sequence.h"
#include "uikit/transitions/qz_ui_transition.h"

namespace grindle {

// The text and the progress bar that covers share.
class DefaultTransitionSymbol : public Component {
  public:
    Label* TextLbl = nullptr;
    Slider* ProgressSlider = nullptr;

    static constexpr auto Fields() {
        using D = DefaultTransitionSymbol;
        return FieldsOf<&D::TextLbl, &D::ProgressSlider>();
    }
};

// A cover of the game. It plays its animations, or fades where it has none.
class GameUITransition : public QZUITransition {
  public:
    CanvasGroup* canvasGroup = nullptr;         // that fades; by default the one on its object
    DefaultTransitionSymbol* symbol = nullptr;  // a text or bar that is the cover's own goes first
    float DelayFadeInSecs = 0;  // it can hardly be seen yet, for waits that are mostly over by then
    UIAnimSequence* fadeInAnimation = nullptr;
    UIAnimSequence* fadeOutAnimation = nullptr;

    void FastForward() override;
    void OnWake() override;

    static constexpr auto Fields() {
        using G = GameUITransition;
        return FieldsOf<&G::canvasGroup, &G::symbol, &G::DelayFadeInSecs, &G::fadeInAnimation,
                        &G::fadeOutAnimation>(QZUITransition::Fields());
    }

  protected:
    void DoFadeIn(bool instantly) override;
    void DoFadeOut(bool instantly) override;

  private:
    // Plays the animation or fades, and then tells.
    void Go(UIAnimSequence* animation, float alpha, double delay, bool instantly,
            void (GameUITransition::*done)());
    void OnInComplete() { OnFadedIn(); }
    void OnOutComplete() { OnFadedOut(); }

    TweenPtr fade_;
};

// The cover of a level, with its own picture.
class LevelLoadTransition : public GameUITransition {};

}  // namespace grindle
