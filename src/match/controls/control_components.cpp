/*
 * Enters the component types of the hero's controls, ability HUD and world-space aim displays in
 * one prototype registry, which the caller owns and passes in.
 */
#include "match/controls/control_components.h"

#include "engine/prototypes/prototypes.h"
#include "match/controls/button_control_ability_item.h"
#include "match/controls/buttons_control_ui.h"
#include "match/controls/key_hint.h"
#include "match/controls/keys_place.h"
#include "match/controls/walking_drags.h"
#include "match/hud/abilities/abilities_hud.h"
#include "match/hud/abilities/hero_marks.h"
#include "match/hud/abilities/player_world_space_ui.h"
#include "match/hud/abilities/ultimate_button.h"

namespace grindle {

void RegisterControlComponents(Prototypes& prototypes) {
    // The types go in as template arguments, not as values. A new component therefore needs its
    // header among the includes above as well as its name in one of these lists.
    prototypes.Register<ButtonsControlUI, ButtonControlItem, ButtonControlAbilityItem,
                        ControlTooltipUi, KeyHint, KeysPlace, WalkingDrags>();
    prototypes.Register<UltimateButton, AbilitiesHud, AbilitiesHudCooldown>();
    prototypes.Register<PlayerWorldSpaceUI, ConeAimer, LocationalAimer, DirectionAimer, AimLine>();
    prototypes.Register<PlayerWorldSpaceUICooldownRings, PlayerWorldSpaceSetFacingUI,
                        PlayerWorldSpaceSizeUI, PlayerWorldSpaceLockedAbilityUI,
                        PlayerWorldSpaceWeaponAssignmentToggleUI>();
}

}  // namespace grindle
