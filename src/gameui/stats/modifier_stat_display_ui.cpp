/*
 * Shows a stat beside the gain of the next level, and can let that gain run over into the value.
 * Populate works out both numbers and stores them; the animation later tweens the same two fields
 * through their setters, which rewrite the labels at each step. Populate therefore has to come
 * first.
 */
#include "gameui/stats/modifier_stat_display_ui.h"

#include <cmath>

#include "app/assets/game_asset_loader.h"
#include "config/gameplay/modifiers.h"
#include "config/modifiers/value_modifiers.h"
#include "engine/tweens/properties.h"
#include "engine/tweens/wobble.h"
#include "foundation/text/number_text.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void ModifierStatDisplayUi::Inject(Container& scope) {
    scope.Get(assets_);
}

void ModifierStatDisplayUi::Populate(const ModifierStatDisplay& statDisplay,
                                     const ValueModifiers& currentMod,
                                     const ValueModifiers* nextMod) {
    const ValueModifierTag* tag = statDisplay.modTag();
    if (!tag) return;
    if (nameTxt) {
        nameTxt->SetText(statDisplay.nameOverride.empty() ? tag->name : statDisplay.nameOverride);
    }
    if (iconImg) {
        const ScenoAsset* own = statDisplay.iconOverride();
        iconImg->SetSprite(assets_->Load<Sprite>(own ? own : tag->icon()));
    }
    GetEngine().tweens.Kill(this);  // ends the show of an earlier gain
    const FixedNumber base = FixedNumber::FromThreeDecimal(statDisplay.baseValue3dp);
    SetCurrentValue(currentMod.GetModified(tag, base).FloatValue());
    // With no next level the value is compared with itself, which makes the gain 0. A missing
    // delta label has the same effect, so the objects for no upgrade are shown.
    const float next = nextMod ? nextMod->GetModified(tag, base).FloatValue() : currentValue_;
    SetDeltaValue(deltaStatTxt ? next - currentValue_ : 0);
    const bool isUpgradable = deltaValue_ != 0;
    SetAllActive(isUpgradable, hasUpgradeGOs);
    SetAllActive(!isUpgradable, hasNoUpgradeGOs);
}

void ModifierStatDisplayUi::SetCurrentValue(float value) {
    currentValue_ = value;
    if (currentStatTxt) currentStatTxt->SetText(AddCommasToFloat(value));
}

void ModifierStatDisplayUi::SetDeltaValue(float value) {
    constexpr float kLeastSeen = 0.5f;
    deltaValue_ = value;
    // Tweens come through here too: while a gain of 15 runs down to 0, its text goes out at 0.5.
    if (std::abs(value) <= kLeastSeen) return HideDeltaText();
    if (deltaStatTxt) deltaStatTxt->SetText((value > 0 ? "+" : "") + AddCommasToFloat(value));
}

void ModifierStatDisplayUi::HideDeltaText() const {
    if (deltaStatTxt) deltaStatTxt->SetText({});
}

void ModifierStatDisplayUi::ShowDeltaTextAndAnimateToCurrentText(float seconds) {
    if (std::abs(deltaValue_) < 1) return;
    using M = ModifierStatDisplayUi;
    Tweens& tweens = GetEngine().tweens;
    // The count fills the time from 20% to 95%: for 2 seconds it waits 0.4, runs 1.5 and is over
    // at 1.9.
    const TweenSettings settings{.seconds = 0.75 * seconds, .delay = 0.2 * seconds};
    // Taken before the tweens change both fields. As they share their settings, the sum holds: 120
    // and +15 pass through 127.5 and +7.5 to reach 135 and 0.
    const float total = currentValue_ + deltaValue_;
    tweens.Start(To(PropertyOf<&M::DeltaValue, &M::SetDeltaValue>(this), 0, settings));
    tweens.Start(To(PropertyOf<&M::CurrentValue, &M::SetCurrentValue>(this), total, settings));
    if (upgradeAni) {
        upgradeAni->PlayFromStart();
    } else if (currentStatTxt) {
        SceneObject& text = currentStatTxt->Object();
        tweens.Start(Punch(ScaleOf(text), glm::vec3(0.25f), 10, 1, {.seconds = 0.5}));
    }
}

}  // namespace grindle
