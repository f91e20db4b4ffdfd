/*
 * Shows the charge of one hero's ultimate and starts it on a mouse click. OnStart binds the button
 * to the hero of that moment and sets up icon and effect; OnLateUpdate then refreshes everything,
 * and destroys the button once that hero is no longer the user's. OnClick and UpdateAutoTryAgain
 * share autoTryAgainTime_: a refused click sets it, and later frames try again until it has
 * passed.
 */
#include "match/hud/abilities/ultimate_button.h"

#include <cmath>

#include "app/assets/game_asset_loader.h"
#include "config/gameplay/gameplay_settings.h"
#include "engine/math/approach.h"
#include "match/controls/hero_actions.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/entity_ultimate_charge.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity.h"

namespace grindle {

void UltimateButton::Inject(Container& scope) {
    scope.Get(assets_, hero_);
}

void UltimateButton::OnStart() {
    entity_ = hero_->Hero();
    // The charge is tested once here; the later updates dereference it for this same hero without
    // asking again.
    if (!entity_ || !entity_->UltimateCharge) return Object().SetActive(false);
    const EntityUltimateCharge& ultimate = *entity_->UltimateCharge;
    group_ = &AddMissingComponent<CanvasGroup>(Object());
    if (ultimateIcon && ultimate.Ultimate().hudIcon()) {
        ultimateIcon->SetSprite(assets_->Load<Sprite>(ultimate.Ultimate().hudIcon()));
    }
    if (ultimateVfxParent) {
        vfx_ = assets_->LoadAndInstantiate(ultimate.Ultimate().hudVfx(), ultimateVfxParent);
    }
    // The sliders start at their true place, without easing from whatever the scene had.
    UpdateSliders(ultimate, false);
    UpdateLook(ultimate);
}

const Entity* UltimateButton::Hero() const {
    // The hero is compared with the one from OnStart, so a new hero never drives a button that
    // carries the old one's icon and effect.
    return hero_->Hero() == entity_ ? entity_.Get() : nullptr;
}

void UltimateButton::OnLateUpdate() {
    const Entity* hero = Hero();
    if (!hero) return Object().Destroy();
    // A waiting click is tried before the look is refreshed, so a start that succeeds can show in
    // this frame.
    UpdateAutoTryAgain();
    UpdateSliders(*hero->UltimateCharge, true);
    UpdateLook(*hero->UltimateCharge);
}

// The button is hidden for a hero who cannot charge an ultimate at all.
void UltimateButton::UpdateLook(const EntityUltimateCharge& ultimate) const {
    // The object is made transparent and lets touches through instead of being switched off, so
    // its updates go on and can bring it back when the multiplier rises above 0.
    const bool isSeen = ultimate.ChargeSpeedMultiplier.Value() > 0;
    group_->alpha = isSeen ? 1 : 0;
    group_->blocksTouches = isSeen;
    const bool isReady = ultimate.CanActivate();
    SetActiveIfExists(ultimateReady, isReady);
    SetActiveIfExists(ultimateActive, ultimate.Active());
    SetActiveIfExists(vfx_, isReady);
    if (ultimateIcon) ultimateIcon->SetColour(isReady ? IconColorEnabled : IconColorDisabled);
    if (ultimateBackground) {
        ultimateBackground->SetColour(isReady ? BackgroundColorEnabled : BackgroundColorDisabled);
    }
}

void UltimateButton::UpdateSliders(const EntityUltimateCharge& ultimate, bool eases) const {
    constexpr float kSpeed = 0.3f;  // share of the whole, each second
    constexpr float kVisible = 0.002777f;
    // Progress is mapped between the two ends: from 0.1 to 0.9, a half charged ultimate gives 0.5.
    const float fill = fillStart + ultimate.DisplayProgress().FloatValue() * (fillEnd - fillStart);
    if (ultimateSlider) ultimateSlider->SetFillAmount(fill);
    if (ultimateSlider2) {
        const float shown = ultimateSlider2->FillAmount();
        const float next = eases ? MoveTowards(shown, fill, kSpeed * GetEngine().time.delta) : fill;
        if (std::abs(next - shown) > kVisible) ultimateSlider2->SetFillAmount(next);
    }
    if (debugUltimateProgress) {
        debugUltimateProgress->SetText(ultimate.Charge().ToString() + "/" +
                                       ultimate.MaxCharge().ToString());
    }
}

// --- Clicks

void UltimateButton::OnClick(const PointerEvent& event) {
    if (event.pointer != Input::kMouse || !Hero()) return;
    const GameplaySettings& settings = Hero()->World->Setup.Gameplay;
    const double now = GetEngine().time.game;
    // Every mouse click restarts this interval, also one that is then ignored.
    const double sinceLast = now - std::exchange(lastClickTime_, now);
    if (autoTryAgainTime_ > 0) {
        // While a click waits, another one cancels it, but only if it comes late enough after the
        // last. With a duration of 0.2 seconds, one after 0.1 is taken for a double click and
        // ignored, and one after 0.3 cancels.
        if (sinceLast > static_cast<double>(settings.ultimateButtonNoClickDuration)) {
            autoTryAgainTime_ = -1;
        }
    } else if (!hero_->TryUse(WeaponTypeAssignment::StartUltimate, {.isTold = true})) {
        // A refused click stays alive for the queue time: made at 10 with 0.5 seconds, it is tried
        // until 10.5.
        autoTryAgainTime_ = now + static_cast<double>(settings.ultimateButtonQueueTime);
    }
}

bool UltimateButton::UseWeaponNow() const {
    return hero_->Use(WeaponTypeAssignment::StartUltimate);
}

void UltimateButton::UpdateAutoTryAgain() {
    if (autoTryAgainTime_ <= 0) return;
    // The attempt comes before the look at the clock, so the frame in which the time runs out
    // still gets a last try. Either outcome sets -1, which means that nothing waits.
    if (UseWeaponNow() || GetEngine().time.game >= autoTryAgainTime_) autoTryAgainTime_ = -1;
}

}  // namespace grindle
