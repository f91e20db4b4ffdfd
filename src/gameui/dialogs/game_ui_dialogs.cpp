/*
 * Fades the background behind dialogs in and out. Both ways share one tween, so a new fade
 * replaces the one under way, and they run in real time.
 */
#include "gameui/dialogs/game_ui_dialogs.h"

#include "engine/frame/engine.h"
#include "engine/tweens/properties.h"
#include "engine/ui/canvas/canvas_group.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

TweenPtr GameUiDialogs::FadeTo(float alpha, float seconds) {
    if (bgTweener_) bgTweener_->Kill();
    auto& group = AddMissingComponent<CanvasGroup>(*background);
    // An inactive background starts from 0; an active one goes on from where it is, say from 0.4
    // to 1.
    if (!background->ActiveSelf()) group.alpha = 0;
    background->SetActive(true);
    bgTweener_ =
        GetEngine().tweens.Start(To(AlphaOf(group), alpha, {.seconds = seconds, .realTime = true}));
    return bgTweener_;
}

void GameUiDialogs::ShowBackground() {
    if (background) FadeTo(1, BackgroundFadeInSecs);
}

void GameUiDialogs::HideBackground() {
    if (!background) return;
    FadeTo(0, BackgroundFadeOutSecs)->onComplete.push_back([this] {
        background->SetActive(false);
    });
}

}  // namespace grindle
