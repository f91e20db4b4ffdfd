/*
 * Holds the marks that copy one thing each from the hero into the scene: cooldowns, aim, size,
 * ability lock or aimed weapon. HeroMark calls UpdateMark in each late update while the hero
 * lives, so nothing here tests for a missing hero or view. Apart from the list of rings, which is
 * built once on injection, the state is read afresh every time.
 */
#include "match/hud/abilities/hero_marks.h"

#include <cstdint>

#include "app/features/game_features.h"
#include "config/gameplay/abilities.h"
#include "config/root/game_config.h"
#include "config/rules/ui_measures.h"
#include "engine/container/container.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity_character_input.h"
#include "worldview/views/entity_view.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {

void PlayerWorldSpaceUICooldownRings::Inject(Container& scope) {
    HeroMark::Inject(scope);
    scope.Get(features_);
}

void PlayerWorldSpaceUICooldownRings::OnInjected() {
    for (UiImage* ring : cooldownRings) {
        rings_.emplace_back(*ring);
        // Rings start hidden, so the first Show of each one sets its fill at once instead of
        // easing to it.
        ring->Object().SetActive(false);
    }
}

void PlayerWorldSpaceUICooldownRings::UpdateMark() {
    StandWithHero();
    const GameConfig& config = Hero().World->Setup.Config;
    // With the switch off the rings are not touched, and stay hidden as OnInjected left them.
    if (OverlayUiOf(config).worldSpaceCooldownRings) UpdateCooldowns();
}

void PlayerWorldSpaceUICooldownRings::UpdateCooldowns() {
    // One bit for each ring that an earlier state has claimed: ring 2 sets the value 4, and a
    // later state with ring 2 is then skipped.
    uint32_t served = 0;
    for (const AbilityState* state : Hero().Abilities->CooldownBoundStates()) {
        const int number = state->Template.cooldownRing;
        // The mask keeps the shift between 0 and 31 even for a negative number: -1 gives 31.
        const uint32_t bit = 1u << (number & 31);
        const bool wasServed = served & bit;
        served |= bit;
        if (wasServed || number < 0 || static_cast<size_t>(number) >= rings_.size()) continue;
        const CooldownImage& ring = rings_[static_cast<size_t>(number)];
        SceneObject& object = ring.Image().Object();
        // This must be read before SetActive, or a ring that appears now would look as if it had
        // been there and would ease from an old fill.
        const bool wasShown = object.ActiveSelf();
        object.SetActive(ShowsCooldown(*state));
        if (object.ActiveSelf()) {
            ring.Show(*state, features_->Instance, overHeatFlashFreq, wasShown);
        }
    }
}

void PlayerWorldSpaceSetFacingUI::UpdateMark() {
    const FVector aim = Hero().ControlInput->UserInputAim();
    // An aim of no length has no direction to look along, so the hero's view gives one instead.
    const glm::vec3 direction =
        aim.HasMagnitude() ? WorldViewUtils::ToVector3XZ(aim) : View().Object().transform.Forward();
    SceneObject& turned = toRotate ? *toRotate : Object();
    turned.transform.SetRotation(WorldViewUtils::LookAlong(direction));
}

void PlayerWorldSpaceSizeUI::UpdateMark() {
    Object().transform.SetLocalScale(View().Object().transform.Local().scale);
}

void PlayerWorldSpaceLockedAbilityUI::UpdateMark() {
    const bool isLocked = Hero().Abilities->UseLock.IsLocked();
    SetAllActive(!isLocked, enableWhenUnLockedAbilities);
    // An object in both lists follows this second call, so it is on only while the abilities are
    // locked.
    SetAllActive(isLocked, enableWhenLockedAbilities);
}

void PlayerWorldSpaceWeaponAssignmentToggleUI::UpdateMark() {
    const bool aims =
        Hero().ControlInput->ActiveAimingWeaponWithUltimateSwap() != WeaponTypeAssignment::None;
    SetActiveIfExists(enableWhenHaveWeapon, aims);
    SetActiveIfExists(enableWhenDontHaveWeapon, !aims);
}

}  // namespace grindle
