/*
 * Holds up to two covers, the current one and the one it fades in over, and takes on the state of
 * the current one. TransitionTo moves the current cover and its lock back by one and takes in the
 * new cover. Each late update then copies the state and destroys the old cover once the new one no
 * longer fades in.
 */
#include "gameui/transitions/ui_transition_transitioner.h"

#include "engine/objects/scene_object.h"

namespace grindle {

using enum QZUITranstionState;

void UITransitionTransitioner::TransitionTo(QZUITransition& transition, std::string_view asset) {
    if (&transition == current_.Get() || (!asset.empty() && asset == activeAsset_)) return;
    activeAsset_ = asset;
    // If a third cover comes while the second fades in, the first goes now and the second stays
    // beneath the third.
    DestroyPrevious();
    previous_ = current_;
    previousLock_ = std::move(currentLock_);
    if (auto* old = dynamic_cast<CrossTransitionable*>(previous_.Get())) {
        old->OnTransitioningTo(&transition);
    }
    current_ = &transition;
    transition.Object().SetParent(&Object(), false);
    transition.DelayBeforeRelease = 0;
    if (auto* own = dynamic_cast<CrossTransitionable*>(&transition)) {
        // A cover that handles the change itself is not locked here.
        own->OnTransitioningFrom(previous_.Get());
    } else {
        currentLock_ = transition.Retain();
    }
    FollowCurrent();
}

void UITransitionTransitioner::DestroyPrevious() {
    if (previous_) previous_->Object().Destroy();
    previous_ = nullptr;
    previousLock_ = nullptr;
}

void UITransitionTransitioner::OnLateUpdate() {
    QZUITransition::OnLateUpdate();
    FollowCurrent();
}

void UITransitionTransitioner::FollowCurrent() {
    // A current cover that is missing or destroyed counts as faded out, so this one ends too.
    const QZUITranstionState state = current_ ? current_->State() : FadedOut;
    if (state != FadingIn) DestroyPrevious();
    if (state == FadedOut) {
        OnFadedOut();
    } else if (state == FadedIn) {
        OnFadedIn();
    } else {
        SetState(state);
    }
}

// The cover goes at once: who asks for one from now on must not get one that is about to go.
void UITransitionTransitioner::DoFadeOut(bool instantly) {
    currentLock_ = nullptr;
    if (!current_ || !current_->Transitioning()) return;
    current_->ReleaseAll();
    if (previous_) current_->FastForward();  // alone it would leave the screen half bare at once
    current_->FadeOut(instantly);
}

void UITransitionTransitioner::SetText(std::string_view text, int index) {
    QZUITransition::SetText(text, index);
    if (current_) current_->SetText(text, index);
}

void UITransitionTransitioner::SetProgress(float progress) {
    QZUITransition::SetProgress(progress);
    if (current_) current_->SetProgress(progress);
}

}  // namespace grindle
