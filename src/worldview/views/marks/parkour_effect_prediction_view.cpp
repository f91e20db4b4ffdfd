/*
 * Predicts the leap of a hero whose parkour effect is there but not yet active. Each late update
 * hides all marks, works out a direction from the aim, asks the effect for a take-off and a
 * landing point, and shows either that pair, the failure mark, or nothing.
 */
#include "worldview/views/marks/parkour_effect_prediction_view.h"

#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/effects/parkour_movement_effect.h"
#include "simulation/entities/entity_position.h"
#include "simulation/level/world_layout.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {
namespace {

void ShowAt(SceneObject* mark, FVector position, FVector direction) {
    if (!mark) return;
    mark->transform.SetPose(WorldViewUtils::ToVector3XZ(position),
                            WorldViewUtils::ToRotationY(direction));
    mark->SetActive(true);
}

}  // namespace

void ParkourEffectPredictionView::Init(EntityView& producerView) {
    entityView_ = &producerView;
    // A direction left from an earlier use would otherwise point the marks of the next hero.
    prevDirection_ = {};
    Hide();
}

void ParkourEffectPredictionView::Hide() const {
    for (SceneObject* mark : {fromGo, toGo, failGo}) SetActiveIfExists(mark, false);
}

void ParkourEffectPredictionView::OnLateUpdate() {
    // Hiding first means that each early return below leaves no old mark standing.
    Hide();
    const Entity* hero = entityView_ ? entityView_->GetEntity() : nullptr;
    const auto* leap = hero ? hero->Effects->FindEffect<ParkourMovementEffect>() : nullptr;
    if (!leap || leap->IsActive()) return;
    if (const auto direction = Direction(*hero)) {
        ShowLeap(*leap, hero->Positioning->ViewPredictedPosition, *direction);
    }
}

std::optional<FVector> ParkourEffectPredictionView::Direction(const Entity& hero) {
    constexpr FixedNumber kLeast = FixedNumber::FromTwoDecimal(10);
    const EntityPosition& positioning = *hero.Positioning;
    const FVector aim =
        positioning.ViewPredictedTargetPosition.value_or(positioning.TargetPosition);
    const FVector way = aim - positioning.ViewPredictedPosition;
    // Close to the aim the direction would be unsteady or have no length, so the last one is kept.
    // Until there has been one, nothing is shown.
    if (way.SqrMagnitude() >= kLeast) prevDirection_ = way.Normalized();
    return prevDirection_.HasMagnitude() ? std::optional(prevDirection_) : std::nullopt;
}

void ParkourEffectPredictionView::ShowLeap(const ParkourMovementEffect& leap, FVector start,
                                           FVector direction) const {
    constexpr FixedNumber kShortest = FixedNumber::Two;
    const auto takeOff = leap.FindFuturePotentialJumpPoint(
        start, direction, FixedNumber::FromUnreliable(predictionDistance));
    if (!takeOff) return;
    const auto landing = leap.FindJumpEndPoint(*takeOff, direction);
    // Lengths are compared squared: a landing 3 away gives 9 against 4 and counts, while one 1.5
    // away gives 2.25 and goes on to the test for a fall.
    if (landing && (*landing - *takeOff).SqrMagnitude() >= kShortest * kShortest) {
        ShowAt(fromGo, *takeOff, direction);
        ShowAt(toGo, *landing, direction);
        return;
    }
    const GameWorld& world = *entityView_->GetEntity()->World;
    // Looks 2 units past the take-off point; if the hero would not fall there, no mark is shown at
    // all.
    if (world.Layout->TestFall(*takeOff + direction * kShortest, FixedNumber::Zero)) {
        ShowAt(failGo, *takeOff, direction);
    }
}

}  // namespace grindle
