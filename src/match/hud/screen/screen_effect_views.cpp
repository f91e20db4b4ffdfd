/*
 * Gives the flash, the vignette and the death cover their looks. The first two name the effects
 * they answer to through ColourOf, and the base class then calls SetColour, Show and Hide from its
 * update. Both stay active for a while after Hide, the flash until its fade is complete and the
 * vignette until its end animation is over. The death cover has no effect to follow and watches
 * the hero himself.
 */
#include "match/hud/screen/screen_effect_views.h"

#include <utility>

#include "app/native/haptic_feedback.h"
#include "config/root/game_config.h"
#include "config/root/settings.h"
#include "config/rules/ui_measures.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/tweens/value_tween.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {

// --- Flash

void ScreenFlashEffectView::Inject(Container& scope) {
    ScreenEffectViewBase::Inject(scope);
    scope.Get(world_);
    SetActiveIfExists(toChange, false);
}

// Null keeps the group out of the base's lists, so it can neither show nor hide the flash.
const std::string* ScreenFlashEffectView::ColourOf(const EffectGroup& group) const {
    const auto* flash = group.Find<ScreenFlashEffect>();
    return flash ? &flash->GetColor() : nullptr;
}

void ScreenFlashEffectView::SetColour(const Colour& colour) {
    if (toChange) toChange->SetColour(colour);
}

void ScreenFlashEffectView::Show() {
    SetActiveIfExists(toChange, true);
    Fade(1, OverlayUiOf(world_->Setup.Config).flashEffectInTimeSecs);
}

// The object is switched off only once the fade is complete; doing it at once would cut the fade
// short.
void ScreenFlashEffectView::Hide() {
    Fade(0, OverlayUiOf(world_->Setup.Config).flashEffectOutTimeSecs);
    if (fade_) fade_->onComplete.push_back([this] { SetActiveIfExists(toChange, false); });
}

// A new flash begins where the last one has faded to.
void ScreenFlashEffectView::Fade(float to, float seconds) {
    if (!toChangeCanvas) return;
    // Two tweens on the same alpha would pull against each other, so the old one goes first.
    if (fade_) fade_->Kill();
    const Property<float> alpha{toChangeCanvas, [this] { return toChangeCanvas->alpha; },
                                [this](float value) { toChangeCanvas->alpha = value; }};
    fade_ = GetEngine().tweens.Start(To(alpha, to, {.seconds = seconds}));
}

// --- Vignette

void ScreenVignetteEffectView::Inject(Container& scope) {
    ScreenEffectViewBase::Inject(scope);
    SetAllActive(false, graphics);
}

const std::string* ScreenVignetteEffectView::ColourOf(const EffectGroup& group) const {
    const auto* vignette = group.Find<ScreenVignetteEffect>();
    // A vignette of another type counts as no effect here, so views with different types can each
    // follow their own.
    return vignette && vignette->GetVignetteType() == matchType ? &vignette->GetColor() : nullptr;
}

void ScreenVignetteEffectView::SetColour(const Colour& colour) {
    for (Graphic* graphic : graphics) graphic->SetColour(colour);
}

void ScreenVignetteEffectView::Show() {
    SetAllActive(true, graphics);
    if (startedAnim) startedAnim->OnTriggerSequence();
}

void ScreenVignetteEffectView::Hide() {
    StartRoutine(HideAfter(endAnim ? endAnim->OnTriggerSequence() : nullptr));
}

// A new effect may come while the end animation plays. IsShown is therefore asked after the wait,
// and the graphics stay on if the base holds a group again.
Routine ScreenVignetteEffectView::HideAfter(std::shared_ptr<const Waitable> end) {
    if (end) co_await end;
    if (!IsShown()) SetAllActive(false, graphics);
}

// --- Death

void ScreenDeathEffectView::Inject(Container& scope) {
    hero_ = scope.Get<WorldScenoHooks>().UserEntity();
    const GameConfig& config = scope.Get<GameWorld>().Setup.Config;
    isFelt_ = OrDefault(config.Settings).useHapticFeedback;
    SetActiveIfExists(root, false);
}

void ScreenDeathEffectView::OnUpdate() {
    if (!hero_ || hero_->IsAlive()) return;
    // Letting go of the hero makes each later update return early, so the impact and the animation
    // come once.
    hero_ = nullptr;
    if (isFelt_) HapticFeedback::DoImpact(HapticFeedback::ImpactType::Heavy);
    SetActiveIfExists(root, true);
    if (introAnimation) introAnimation->OnTriggerSequence();
}

}  // namespace grindle
