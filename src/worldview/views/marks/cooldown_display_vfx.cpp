/*
 * Moves a cooldown ring along with an entity and fills it from the state of the ability that names
 * the same ring index. Init puts the object into the world UI, and each late update looks the
 * state up anew, so a changed weapon or ability is followed.
 */
#include "worldview/views/marks/cooldown_display_vfx.h"

#include "config/gameplay/abilities.h"
#include "engine/container/container.h"
#include "gameui/root/root_ui.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/combat/ability_state.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/entities/entity_gear_outfit.h"

namespace grindle {

void CooldownDisplayVfx::Inject(Container& scope) {
    scope.Get(worldUi_);
}

void CooldownDisplayVfx::Init(EntityView& producerView) {
    entityView_ = &producerView;
    worldUi_->Add(&Object());
}

// The cooldown of the right weapon: only heroes have several, everything else has one.
const AbilityState* CooldownDisplayVfx::FindState() const {
    const Entity& entity = *entityView_->GetEntity();
    for (const AbilityState* state : entity.Abilities->CooldownBoundStates()) {
        if (state->Template.cooldownRing == cooldownIndex) return state;
    }
    // The fallback for an entity without a character template; its primary weapon must name this
    // ring too.
    const auto* weapon = entity.Gear->GetBaseWeaponAbility(WeaponTypeAssignment::Primary);
    const bool isShown =
        weapon && !entity.CharacterTemplate && weapon->cooldownRing == cooldownIndex;
    return isShown ? entity.Abilities->TryGetState(*weapon) : nullptr;
}

void CooldownDisplayVfx::OnLateUpdate() {
    if (!entityView_ || !entityView_->GetEntity()) return;
    Object().transform.SetPosition(entityView_->Position());
    const AbilityState* state = FindState();
    const bool isCooling = state && state->CooldownLeft > 0;
    SetActiveIfExists(onCooldown, isCooling);
    // The picture shows the rest: a display progress of 0.25 fills 0.75 of it.
    if (isCooling && fillImage) fillImage->SetFillAmount(1 - state->DisplayProgress().FloatValue());
}

}  // namespace grindle
