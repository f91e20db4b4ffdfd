/*
 * Reads the user's aim once a frame and shows it as a shape on the floor, a line and an icon.
 * UpdateMark takes an optional aim from ReadAim, lets ShapeFor choose the shape and hands both to
 * SetActiveAim, which does its work only on a change. The shape and the line are then drawn from
 * that same aim. The order matters, since ReadAim compares with the ability that SetActiveAim
 * stored in the frame before.
 */
#include "match/hud/abilities/player_world_space_ui.h"

#include <algorithm>
#include <glm/common.hpp>

#include "app/assets/game_asset_loader.h"
#include "config/gameplay/abilities.h"
#include "config/modifiers/value_modifiers.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/entities/entity_character_input.h"
#include "worldview/views/entity_view.h"

namespace grindle {

void PlayerWorldSpaceUI::Inject(Container& scope) {
    HeroMark::Inject(scope);
    scope.Get(assets_);
}

void PlayerWorldSpaceUI::OnInjected() {
    // All shapes start hidden, which matches the null activeAim_; from then on only the shape that
    // was last active has to be switched off.
    SetActiveIfExists(coneAimer, false);
    SetActiveIfExists(locationalAimer, false);
    SetActiveIfExists(directionAimer, false);
    if (aimLine) aimLine->Hide();
    if (abilityIcon) abilityIconOriginalSprite_ = abilityIcon->GetSprite();
}

void PlayerWorldSpaceUI::UpdateMark() {
    StandWithHero();
    const std::optional<ShownAim> aim = ReadAim();
    // A shape is passed only together with an aim, so wherever activeAim_ is set the aim can be
    // dereferenced.
    SetActiveAim(aim ? ShapeFor(*aim) : nullptr, aim ? &*aim : nullptr);
    if (activeAim_) activeAim_->Show(*aim, View().Position());
    if (!aimLine) return;
    // The line does not depend on showAreaHighlight: an ability without a shape still gets one,
    // unless it aims at an area.
    if (aim && aim->ability->aimingType != AimingType::Area) {
        aimLine->Show(*aim, Hero(), View().Position());
    } else {
        aimLine->Hide();
    }
}

std::optional<ShownAim> PlayerWorldSpaceUI::ReadAim() {
    constexpr float kEasing = 5;
    const EntityCharacterInput& input = *Hero().ControlInput;
    const EntityAbilities& abilities = *Hero().Abilities;
    const FVector direction = input.UserInputAim();
    // A direction of no length cannot be normalised, so it counts as no aim.
    if (input.AimingDistance <= 0 || !direction.HasMagnitude()) return {};
    const WeaponTypeAssignment weapon = input.ActiveAimingWeaponWithUltimateSwap();
    const AbilityTemplate* ability = abilities.GetCurrentWeaponAbility(weapon);
    if (!ability) return {};
    const Ref<ValueModifiers> modifiers = abilities.GetCurrentWeaponModifiers(weapon);
    const AbilityState* state = abilities.TryGetState(*ability);
    const float ready = state ? 1 - state->DisplayProgress().FloatValue() : 1;
    const float part = std::min(1.0f, GetEngine().time.delta * kEasing);
    // For the same ability the value closes a share of the gap: a frame of 0.02 seconds gives 0.1,
    // so 0 moves to 0.1 on the way to 1. The cap at 1 keeps a long frame from overshooting. A new
    // ability starts at its true value, as does one that is aimed again after a pause, because
    // activeAbility_ was null in between.
    ready_ = ability == activeAbility_ ? glm::mix(ready_, ready, part) : ready;
    return ShownAim{
        .ability = ability,
        .state = state,
        .direction = direction.Normalized(),
        .distance = input.AimingDistance.FloatValue(),
        .width = ValueModifierUtils::GetModified(ability->width, modifiers).FloatValue(),
        .range = ValueModifierUtils::GetModified(ability->distance, modifiers).FloatValue(),
        .ready = ready_,
    };
}

AimShape* PlayerWorldSpaceUI::ShapeFor(const ShownAim& aim) const {
    if (!aim.ability->showAreaHighlight) return nullptr;
    switch (aim.ability->aimingType) {
        case AimingType::Cone:
            return coneAimer;
        case AimingType::Directional:
            return directionAimer;
        case AimingType::Area:
            return locationalAimer;
        default:
            return nullptr;
    }
}

void PlayerWorldSpaceUI::SetActiveAim(AimShape* shape, const ShownAim* aim) {
    const AbilityTemplate* ability = aim ? aim->ability : nullptr;
    // Fitting the shape and loading the icon are kept to the frames in which the shape or the
    // ability changes.
    if (shape == activeAim_ && ability == activeAbility_) return;
    // Two abilities may share a shape; it then goes off and on again, and is fitted to the new
    // one.
    SetActiveIfExists(activeAim_, false);
    activeAim_ = shape;
    activeAbility_ = ability;
    SetActiveIfExists(activeAim_, true);
    if (activeAim_) activeAim_->Fit(*aim);
    if (!abilityIcon) return;
    const ScenoAsset* icon = ability ? ability->aimingHUDIcon() : nullptr;
    abilityIcon->SetSprite(icon ? assets_->Load<Sprite>(icon) : abilityIconOriginalSprite_);
}

}  // namespace grindle
