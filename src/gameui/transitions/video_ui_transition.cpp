/*
 * Starts a film on the way in and ties the end of the cover to the end of the film. DoFadeOut does
 * nothing itself; each late update checks whether the film is over and then finishes the way in or
 * starts the way out.
 */
#include "gameui/transitions/video_ui_transition.h"

#include "app/assets/game_asset_loader.h"
#include "foundation/logging/logger.h"

namespace grindle {

using enum QZUITranstionState;

void VideoUITransition::Inject(Container& scope) {
    scope.Find(assets_);
}

void VideoUITransition::OnWake() {
    SetProgress(-1);
    if (!fadeOutAnimation) return;
    fadeOutAnimation->ActivationStyle = ActivationStyles::None;
    fadeOutAnimation->OnSequenceComplete.Add(Bind<&VideoUITransition::OnOutComplete>(this));
}

void VideoUITransition::DoFadeIn(bool instantly) {
    ScenoAsset asset;
    asset.id = clip;
    const auto film = assets_ ? assets_->Load<VideoClip>(&asset) : nullptr;
    if (!videoPlayer || !film || !videoPlayer->Play(film)) {
        Logger::Warn("Video clip not found", clip);
    }
    if (instantly || !fadeInWaitsForVideo) OnFadedIn();
}

void VideoUITransition::OnLateUpdate() {
    QZUITransition::OnLateUpdate();
    if (!IsFilmOver()) return;
    if (State() == FadingIn) return OnFadedIn();
    // The mark is set only while fading out, so the end begins once and not again in each frame.
    if (State() != FadingOut || std::exchange(startedEnd_, true)) return;
    if (fadeOutAnimation) {
        fadeOutAnimation->OnTriggerSequence();
    } else {
        OnFadedOut();
    }
}

}  // namespace grindle
