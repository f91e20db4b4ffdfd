/*
 * Shows on an entity whether the detonation that the user is aiming would reach it. Each update
 * takes the user from the hooks and the target from the entity view, and a
 * ProximityDetonationEffect on the user decides which of the two marks is lit. Waking from the
 * pool hides both.
 */
#include "match/views/marks/user_target_detonation_highlight_view.h"

#include "engine/container/container.h"
#include "match/runtime/world_sceno_hooks.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/effects/proximity_detonation_effect.h"
#include "simulation/entities/entity_character_input.h"

namespace grindle {
namespace {

bool IsAimedAt(const Entity& user, const ProximityDetonationEffect& detonation, FVector target) {
    const EntityCharacterInput& input = *user.ControlInput;
    const AbilityTemplate* aiming = input.ActiveAimingAbilityWithUltimateSwap();
    // The null test comes first, or an effect without an aim ability would match a user who aims
    // nothing.
    if (!aiming || aiming != detonation.settings.aimAbility()) return false;
    // From (2, 0) with the aim (0, 1) and a distance of 5, the point tested is (2, 5).
    const FVector aim =
        user.PredictedPosition() + input.UserInputAim().Normalized() * input.AimingDistance;
    return aim.InRange(target, detonation.Range());
}

}  // namespace

void UserTargetDetonationHighlightView::Inject(Container& scope) {
    scope.Get(hooks_);
}

void UserTargetDetonationHighlightView::OnPoolAwake() {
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
    // IsAimedAt follows ControlInput without a test of its own, so a user without it has to stop
    // here.
    if (!user || !target || !user->ControlInput) return;
    const auto* detonation = user->Effects->FindEffect<ProximityDetonationEffect>();
    if (detonation) SetInRange(IsAimedAt(*user, *detonation, target->Position()));
}

}  // namespace grindle
