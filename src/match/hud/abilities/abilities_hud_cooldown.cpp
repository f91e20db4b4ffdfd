/*
 * Turns one ability state into a mark that starts hidden and has its number, fill and icon
 * refreshed only while ShowsCooldown holds for the state.
 */
#include "match/hud/abilities/abilities_hud_cooldown.h"

#include "app/assets/game_asset_loader.h"
#include "app/features/game_features.h"
#include "config/gameplay/abilities.h"
#include "simulation/combat/ability_state.h"

namespace grindle {

void AbilitiesHudCooldown::Inject(Container& scope) {
    scope.Get(assets_, features_);
}

void AbilitiesHudCooldown::OnInjected() {
    if (fillImg) fill_.emplace(*fillImg);
    Object().SetActive(false);
}

void AbilitiesHudCooldown::UpdateState(const AbilityState& state, size_t index) {
    // Read before SetActive changes it, so the fill learns whether the mark has just appeared.
    const bool wasShown = Object().ActiveSelf();
    Object().SetActive(ShowsCooldown(state));
    if (!Object().ActiveSelf()) return;
    if (text) text->SetText(std::to_string(index + 1));
    if (fill_) fill_->Show(state, features_->Instance, overHeatFlashFreq, wasShown);
    const ScenoAsset* picture = state.Template.hudIcon();
    // The exchange comes last, so an ability is remembered only when its picture is really set,
    // and the sprite is loaded again only for a different one.
    if (!icon || !picture || std::exchange(lastSetAbility_, &state.Template) == &state.Template) {
        return;
    }
    icon->SetSprite(assets_->Load<Sprite>(picture));
}

}  // namespace grindle
