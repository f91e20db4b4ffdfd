/*
 * Brings a cover in and out by an animation if it has one, else through the alpha of its canvas
 * group, else at once. Both ways run through Go and end in OnInComplete or OnOutComplete, called
 * directly, by the tween, or by the handlers that OnWake adds to the animations.
 */
#include "gameui/transitions/game_ui_transition.h"

#include "engine/frame/engine.h"
#include "engine/tweens/properties.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {
namespace {

// Takes a part that covers share, or hides it when the cover has its own.
template <class T>
void TakeOrHide(T*& own, T* shared) {
    if (own) {
        SetActiveIfExists(shared, false);
    } else {
        own = shared;
    }
}

}  // namespace

void GameUITransition::OnWake() {
    if (symbol) {
        TakeOrHide(TextLbl, symbol->TextLbl);
        TakeOrHide(ProgressSlider, symbol->ProgressSlider);
    }
    if (!canvasGroup) canvasGroup = Object().Get<CanvasGroup>();
    SetProgress(-1);
    for (UIAnimSequence* animation : {fadeInAnimation, fadeOutAnimation}) {
        if (animation) animation->ActivationStyle = ActivationStyles::None;
    }
    if (fadeInAnimation) {
        fadeInAnimation->OnSequenceComplete.Add(Bind<&GameUITransition::OnInComplete>(this));
    }
    if (fadeOutAnimation) {
        fadeOutAnimation->OnSequenceComplete.Add(Bind<&GameUITransition::OnOutComplete>(this));
    }
}

void GameUITransition::DoFadeIn(bool instantly) {
    constexpr float kHardlySeen = 0.1f;
    // It waits at 0.1 before it fades: with a delay of 1 second, alpha reaches 1 after 1.5
    // seconds.
    if (canvasGroup && !fadeInAnimation && !instantly) canvasGroup->alpha = kHardlySeen;
    Go(fadeInAnimation, 1, DelayFadeInSecs, instantly, &GameUITransition::OnInComplete);
}

// The way out begins wherever the way in has come to, which ends with that.
void GameUITransition::DoFadeOut(bool instantly) {
    if (fadeInAnimation && fadeInAnimation->IsPlaying()) fadeInAnimation->GetSequence()->Pause();
    Go(fadeOutAnimation, 0, 0, instantly, &GameUITransition::OnOutComplete);
}

void GameUITransition::Go(UIAnimSequence* animation, float alpha, double delay, bool instantly,
                          void (GameUITransition::*done)()) {
    constexpr double kSeconds = 0.5;
    // A fade that still runs would pull alpha the other way and later report its own end.
    if (fade_) fade_->Kill();
    if (animation) {
        animation->OnTriggerSequence();
        // Skipping comes after the start, since the end of the sequence is what reports that the
        // cover is in or out.
        if (instantly) animation->Skip();
    } else if (!canvasGroup || instantly) {
        (this->*done)();
    } else {
        fade_ = GetEngine().tweens.Start(To(
            AlphaOf(*canvasGroup), alpha, {.seconds = kSeconds, .delay = delay, .realTime = true}));
        fade_->onComplete.push_back([this, done] { (this->*done)(); });
    }
}

void GameUITransition::FastForward() {
    QZUITransition::FastForward();
    // The state is read after the base call, and a way out is not hurried here.
    if (State() != QZUITranstionState::FadingIn) return;
    if (fadeInAnimation) fadeInAnimation->Skip();
    if (fade_) fade_->Complete();
}

}  // namespace grindle
