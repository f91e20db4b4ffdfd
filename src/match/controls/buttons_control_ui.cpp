/*
 * Builds the touch buttons of the user's hero and helps them to aim. OnInjected takes the hero's
 * view first, then adds the walking stick, the buttons of the character's layout, the ultimate and
 * the tooltips; AddBtn is where a button is made and joins buttons_. OnLateUpdate destroys the
 * panel when its hero is gone or replaced, and otherwise updates the sign for calling off a shot.
 * The buttons ask the panel to turn finger movement into a way over the ground.
 */
#include "match/controls/buttons_control_ui.h"

#include <algorithm>
#include <glm/common.hpp>

#include "app/assets/game_asset_loader.h"
#include "config/gameplay/entities.h"
#include "config/root/game_config.h"
#include "config/rules/ui_measures.h"
#include "engine/render/stage/camera.h"
#include "foundation/logging/logger.h"
#include "match/controls/hero_actions.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/combat/entity_ultimate_charge.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity_character_input.h"
#include "simulation/entities/entity_gear_outfit.h"
#include "worldview/views/entity_view.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {
namespace {

// The stick's place where the configuration says nothing: the left half of the screen.
const ButtonControlPositionTemplate& MovementPosition() {
    // The static lasts until the program ends, so a configuration can keep a pointer to it.
    static const auto position = [] {
        ButtonControlPositionTemplate left;
        left.anchorMaxX = 0.5f;
        left.anchorMaxY = 1;
        return left;
    }();
    return position;
}

// The place of a button that follows the hero.
const ButtonControlPositionTemplate& PlayerPosition() {
    static const auto position = [] {
        ButtonControlPositionTemplate middle;
        middle.anchorMinX = middle.anchorMaxX = middle.anchorMinY = middle.anchorMaxY = 0.5f;
        middle.size = 2;
        return middle;
    }();
    return position;
}

}  // namespace

void ButtonsControlUI::Inject(Container& scope) {
    scope.Get(assets_, world_, hero_, hooks_);
}

// Touch buttons have large areas, so everything else on the HUD lies in front of them.
void ButtonsControlUI::OnInjected() {
    Object().SetSiblingIndex(0);
    HideIfParented(ButtonControlItemPrototype);
    HideIfParented(controlTooltipPrototype, &Object());
    SetActiveIfExists(cancelShoot, false);
    // The view must be there before buttons are added, because HasMappingAbilities and
    // ButtonControlItem::Init read the hero from it.
    playerView_ = hooks_->UserEntityView();
    if (!playerView_) throw Error("Null Entity view.");
    const Entity& hero = *playerView_->GetEntity();
    const ButtonsControl& layout = OrDefault(hero.CharacterTemplate->buttonsControl);
    AddMovement(layout);
    for (const auto& button : layout.buttons) AddBtn(*button);
    if (hero.UltimateCharge) AddUltimate(hero, layout);
    AddTooltips(hero);
}

// The panel is updated after its buttons.
void ButtonsControlUI::OnLateUpdate() {
    const Entity* hero = hero_->Hero();
    if (!hero || !playerView_ || playerView_->GetEntity() != hero) return Object().Destroy();
    UpdateCancelShoot();
}

// --- The buttons of a hero

ButtonControlConfig& ButtonsControlUI::MakeButton(const ButtonControlPositionTemplate& position) {
    // made_ owns each configuration on the heap, so its address, which the button keeps, stays the
    // same when the list grows.
    ButtonControlConfig& button = *made_.emplace_back(std::make_unique<ButtonControlConfig>());
    button.SetPosition(&position);
    return button;
}

void ButtonsControlUI::AddMovement(const ButtonsControl& layout) {
    const auto moves = [](const auto& button) { return button->movement; };
    // A layout with a movement button of its own gets no second one.
    if (std::any_of(layout.buttons.begin(), layout.buttons.end(), moves)) return;
    const auto* position = world_->Setup.Config.GetBtnControlPositionById("movement");
    ButtonControlConfig& button = MakeButton(position ? *position : MovementPosition());
    button.movement = true;
    AddBtn(button);
}

// An ultimate that must be aimed has its button where the first weapon would.
void ButtonsControlUI::AddUltimate(const Entity& hero, const ButtonsControl& layout) {
    const auto aims = [](const auto& button) {
        return button->release != WeaponTypeAssignment::None;
    };
    const auto first = std::find_if(layout.buttons.begin(), layout.buttons.end(), aims);
    // The ultimate is aimed here only if the layout has a button with a release weapon. That
    // weapon is then copied, so one touch can start the ultimate and shoot when it is lifted.
    const bool isAimed =
        hero.UltimateCharge->NeedsToAimAfterActivation() && first != layout.buttons.end();
    const auto add = [&](const ButtonControlPositionTemplate& position) {
        ButtonControlConfig& button = MakeButton(position);
        button.press = WeaponTypeAssignment::StartUltimate;
        if (isAimed) button.release = (*first)->release;
        return AddBtn(button);
    };
    const GameConfig& config = world_->Setup.Config;
    const auto* onPlayer = config.GetBtnControlPositionById("player");
    // The null return of AddBtn for unmapped buttons cannot occur here: StartUltimate counts as
    // mapped, and the position is set.
    add(onPlayer ? *onPlayer : PlayerPosition())->TrackPlayer = true;
    if (const auto* own = config.GetBtnControlPositionById("ultimate")) add(*own);
}

ButtonControlItem* ButtonsControlUI::AddBtn(const ButtonControlConfig& button) {
    const ButtonControlPositionTemplate* position = button.position();
    if (!position || !HasMappingAbilities(button)) {
        Logger::InfoCh("Game",
                       "Control button not shown because no weapon to ability mapping was found.");
        return nullptr;
    }
    auto* item = assets_->LoadAndInstantiate<ButtonControlItem>(position->prototype(), &Object());
    // The panel's own prototype steps in when the position's asset yields no button. OnInjected
    // may have hidden it, so the copy is set active before Init.
    if (!item) item = assets_->InstantiateInjected(ButtonControlItemPrototype, &Object());
    item->Object().SetActive(true);
    item->Init(*this, button);
    buttons_.push_back(item);
    return item;
}

// True for a button of what the hero's own weapon can do; abilities that come and go have none.
bool ButtonsControlUI::HasMappingAbilities(const ButtonControlConfig& button) const {
    const EntityGearOutfit& gear = *playerView_->GetEntity()->Gear;
    const auto has = [&](WeaponTypeAssignment weapon) {
        // Starting the ultimate needs no ability in the gear. Of the other slots, one with a base
        // ability is enough.
        return weapon == WeaponTypeAssignment::StartUltimate ||
               (weapon != WeaponTypeAssignment::None && gear.GetBaseWeaponAbility(weapon));
    };
    return button.movement || has(button.press) || has(button.release) || has(button.hold) ||
           has(button.swipe) || has(button.tap);
}

void ButtonsControlUI::AddTooltips(const Entity& hero) const {
    if (!controlTooltipPrototype || !controlTooltipsHolder) return;
    if (!hero.Gear->Get(GearSlot::Weapon1)) return;
    for (const auto& info : hero.CharacterTemplate->abilitiesInfo) {
        if (!info->showInGame) continue;
        auto* tooltip =
            assets_->InstantiateInjected(controlTooltipPrototype, controlTooltipsHolder);
        tooltip->Populate(*info);
        tooltip->Object().SetActive(true);
    }
}

// --- Aiming

void ButtonsControlUI::UpdateCancelShoot() {
    if (!cancelShoot) return;
    const EntityCharacterInput& input = *hero_->Hero()->ControlInput;
    const bool aims = input.ActiveAimingAbilityWithUltimateSwap();
    // hasAimed_ remembers that this aim went beyond 1. Distances of 0, 5 and 0 leave the sign
    // hidden, hidden and then shown; 0, 0.5 and 0 do not show it. When aiming ends, the memory is
    // cleared.
    hasAimed_ = aims && (hasAimed_ || input.AimingDistance > 1);
    cancelShoot->SetActive(hasAimed_ && input.AimingDistance <= 0);
}

std::optional<glm::vec3> ButtonsControlUI::GetScreenToGroundPosition(glm::vec2 pixel) const {
    const Camera* camera = GetEngine().stage.MainCamera();
    if (!camera) return {};
    // The ground is taken as the plane at height 0; a ray that misses it gives no position.
    return camera->GetView().ThroughScreen(pixel).Hit({0, 0, 0}, {0, 1, 0});
}

std::optional<glm::vec3> ButtonsControlUI::GetWorldVectorFromScreenPositions(glm::vec2 start,
                                                                             glm::vec2 end) const {
    const glm::vec2 middle(GetEngine().stage.screen.size / 2);
    // Only the difference between the points is used, laid out from the middle of the screen, so
    // equal finger movement gives an equal way wherever the stick lies. On a screen of 1000 by
    // 600, going from (100, 100) to (150, 100) compares the ground under (500, 300) and (550,
    // 300).
    const auto from = GetScreenToGroundPosition(middle);
    const auto to = GetScreenToGroundPosition(middle + end - start);
    if (!from || !to) return {};
    return *to - *from;
}

}  // namespace grindle
