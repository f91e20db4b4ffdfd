/*
 * Shows the ability of a touch button as an icon and a filling image. OnStart asks the
 * ButtonControlItem on the same object for its primary weapon once, so that button must have its
 * configuration by then; OnUpdate turns this weapon's charge or cooldown into a fill.
 */
#include "match/controls/button_control_ability_item.h"

#include "app/assets/game_asset_loader.h"
#include "app/features/game_features.h"
#include "config/gameplay/abilities.h"
#include "gameui/utils/pictures.h"
#include "match/controls/button_control_item.h"
#include "match/controls/hero_actions.h"
#include "match/hud/abilities/cooldown_display.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/entity_ultimate_charge.h"

namespace grindle {

void ButtonControlAbilityItem::Inject(Container& scope) {
    scope.Get(assets_, hero_, features_);
}

void ButtonControlAbilityItem::OnStart() {
    const auto* button = Object().Get<ButtonControlItem>();
    if (!button || !hero_->Hero()) return SetEnabled(false);
    primaryWeapon_ = button->PrimaryWeapon();
    const AbilityTemplate* ability = hero_->GetAbility(primaryWeapon_);
    if (ability && abilityIcon) abilityIcon->SetSprite(assets_->Load<Sprite>(ability->hudIcon()));
}

void ButtonControlAbilityItem::OnUpdate() {
    if (cooldownProgress && hero_->Hero()) SetSmoothFillAmount(*cooldownProgress, Progress());
}

// Needs a hero, which OnUpdate tests before it calls. The ultimate fills with its charge, other
// weapons with the state of their cooldown.
float ButtonControlAbilityItem::Progress() const {
    const Entity& hero = *hero_->Hero();
    if (primaryWeapon_ == WeaponTypeAssignment::StartUltimate) {
        return hero.UltimateCharge ? hero.UltimateCharge->DisplayProgress().FloatValue() : 0;
    }
    const AbilityTemplate* ability = hero_->GetAbility(primaryWeapon_);
    const AbilityState* state = ability ? hero.Abilities->TryGetState(*ability) : nullptr;
    return CooldownFill(state, features_->Instance);
}

}  // namespace grindle
