/*
 * Switches between two marks on a target, by whether the user's aimed ability would land within
 * the range of his detonation effect. Each update finds the effect on the user, takes the aim from
 * his input or else from the pointer, and compares the point aimed at with the target.
 */
#include "match/hud/abilities/user_target_detonation_highlight_view.h"

#include "engine/container/container.h"
#include "match/controls/hero_controls.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/effects/proximity_detonation_effect.h"
#include "simulation/entities/entity_character_input.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {
namespace {

// Where the user aims an ability, seen from his hero.
std::optional<FVector> AimOf(const Entity& user, const AbilityTemplate* ability) {
    const EntityCharacterInput& input = *user.ControlInput;
    if (!ability || input.ActiveAimingAbilityWithUltimateSwap() != ability) return {};
    // The result is an offset, not a place: a direction of length 1 at a distance of 5 lies 5 away
    // from the hero.
    return input.UserInputAim().Normalized() * input.AimingDistance;
}

}  // namespace

void UserTargetDetonationHighlightView::Inject(Container& scope) {
    scope.Get(hooks_);
    // Controls may be missing, so they are looked up with Find and tested before use.
    scope.Find(controls_);
}

void UserTargetDetonationHighlightView::OnPoolAwake() {
    // A pooled object can come back with the marks of its last use, so both are off until an
    // update decides.
    SetActiveIfExists(notInRange, false);
    SetActiveIfExists(inRange, false);
}

void UserTargetDetonationHighlightView::SetInRange(bool isInRange) const {
    SetActiveIfExists(inRange, isInRange);
    SetActiveIfExists(notInRange, !isInRange);
}

void UserTargetDetonationHighlightView::OnUpdate() {
    const Entity* user = hooks_->UserEntity();
    const Entity* target = entityView_ ? entityView_->GetEntity() : nullptr;
    if (!user || !target || !user->ControlInput) return;
    const auto* detonation = user->Effects->FindEffect<ProximityDetonationEffect>();
    if (!detonation) return;
    const AbilityTemplate* ability = detonation->settings.aimAbility();
    auto aim = AimOf(*user, ability);
    // The pointer counts only when the input is not aiming this very ability.
    if (!aim && ability && controls_) aim = controls_->AimOfPointer(*ability);
    // Having no aim at all counts as out of range.
    SetInRange(aim &&
               (user->PredictedPosition() + *aim).InRange(target->Position(), detonation->Range()));
}

}  // namespace grindle
