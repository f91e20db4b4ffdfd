/*
 * Gives a menu screen its default life: it is shown and hidden by activation, and leaves at once
 * or by fading and sliding out. An animated removal ends in a tween callback, so the object
 * outlives the call to Remove.
 */
#include "gameui/screens/screen_base.h"

#include "app/config/game_config_handle.h"
#include "config/rules/ui_measures.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/tweens/properties.h"
#include "engine/ui/canvas/canvas_group.h"

namespace grindle {

void ScreenBase::OnWake() {
    canvasGroup_ = Object().Get<CanvasGroup>();
    // MovedToTop triggers the intro by hand, so it must not also start by itself.
    for (UIAnimSequence* own : {intro, outro}) {
        if (own) own->ActivationStyle = ActivationStyles::None;
    }
}

void ScreenBase::Inject(Container& scope) {
    scope.Get(gameConfig_);
}

const UIMainMenuConfig& ScreenBase::MenuConfig() const {
    return MainMenuOf(gameConfig_->Data());
}

void ScreenBase::MovedToTop() {
    Object().SetActive(true);
    // The flag is set on the first call, so a screen that comes back from the queue does not
    // repeat its intro.
    if (!std::exchange(activatedBefore_, true) && intro) intro->OnTriggerSequence();
}

void ScreenBase::MovedToQueue() {
    Object().SetActive(false);
}

void ScreenBase::Remove(ScreenOutroDirection direction) {
    // Indexed by ScreenOutroDirection, so the order must match the enum: Down is 1 and moves by
    // -700 in y.
    constexpr glm::vec3 kWays[] = {{0, 0, 0}, {0, -700, 0}, {-1000, 0, 0}, {1000, 0, 0}};
    Tweens& tweens = GetEngine().tweens;
    if (canvasGroup_) canvasGroup_->interactable = false;
    if (direction == ScreenOutroDirection::Instant) return Object().Destroy();
    if (canvasGroup_) tweens.Start(To(AlphaOf(*canvasGroup_), 0, {.seconds = 0.3}));
    const TweenPtr move =
        tweens.Start(To(PlaceOf(Object()), kWays[static_cast<size_t>(direction)],
                        {.seconds = 0.5, .ease = Ease::OutQuad, .relative = true}));
    move->onComplete.push_back([this] { Object().Destroy(); });
}

std::optional<ScreenInfo> ScreenBase::GetScreenInfo() const {
    return ScreenInfo{Object().name};
}

}  // namespace grindle
