/*
 * Draws a projectile of the simulation as a shot on an arc. Init fixes the height and duration of
 * the arc from the estimated distance and the modified range; after that Follow places and turns
 * the object on each update until the view has ended. The height is only for show: the position on
 * the ground comes from the simulation's prediction.
 */
#include "worldview/views/projectile_view.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/constants.hpp>

#include "app/pools/sceno_object_pooling.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity_position.h"
#include "simulation/entities/entity_projectile.h"
#include "simulation/io/world_prediction.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {

void ProjectileView::Inject(Container& scope) {
    scope.Get(world_, pool_);
}

void ProjectileView::Init(Entity& entity) {
    const EntityProjectile* projectile = entity.Projectile;
    if (!projectile) throw Error("Using ProjectileView where it has no EntityProjectile");
    const float distance = projectile->EstDistance().FloatValue();
    const float range =
        ValueModifierUtils::GetModified(projectile->ProjTemplate().travelRange, entity.Modifiers)
            .FloatValue();
    // A shot that is aimed at nobody flies towards a point far beyond its range.
    const float part = range > 0 ? std::min(distance / range, 1.0f) : 0;
    // With heights of 0.5 and 2, a shot over 5 of a range of 10 rises to 1.25.
    curveHeight_ = std::lerp(MinCurveHeight, MaxCurveHeight, part);
    flightSeconds_ = projectile->EstTimeTotal().FloatValue();
    // The arc has to come down where the range ends. For a distance of 20, a range of 10 and an
    // estimate of 4 seconds, it lasts 2.
    if (range > 0 && distance > range) flightSeconds_ *= range / distance;
    hiddenFor_ = DelayedAppear;
    if (hiddenFor_ >= 0) SetChildrenActive(Object(), false);
    // Must come before Follow, which already moves the ends of the line.
    if (line) line->Init(*View(), nullptr);
    Follow();
}

void ProjectileView::OnUpdate() {
    if (!GetEntity()) return;
    const glm::vec3 before = Object().transform.Position();
    if (!View()->HasEnded()) Follow();
    // A shot that the end of the match has stopped does not hang in the air.
    if (world_->HasEnded() && Object().transform.Position() == before) return View()->TakeAway();
    // Below 0 means that nothing is hidden, or no longer, so the children are switched on just
    // once.
    if (hiddenFor_ < 0) return;
    hiddenFor_ -= GetEngine().time.delta;
    if (hiddenFor_ < 0) SetChildrenActive(Object(), true);
}

void ProjectileView::Follow() {
    const Entity& shot = *GetEntity();
    if (!shot.Projectile) return;
    // The predicted time is added so that the height matches the predicted position on the ground.
    const FixedNumber time = shot.Projectile->TimeSpent() + world_->Prediction->PredictedDeltaTime;
    const FVector ground = shot.Positioning->ViewPredictedPosition;
    glm::vec3 place = WorldViewUtils::ToVector3XZ(ground);
    place.y = BaseHeight + GetCurveHeight(time);
    Object().transform.SetPosition(place);
    if (line) {
        line->UpdatePositioning({0, BaseHeight, 0});
        line->SetPosTo(place);
    }

    const bool followsCurve = RotateAlongCurve && curveHeight_ != 0;
    const FVector way = shot.TargetPosition() - ground;
    // Without a way left there is no direction to look in, and the division by its length below
    // would fail.
    if (!way.HasMagnitude()) {
        if (followsCurve) ComeToRest();
        return;
    }
    glm::vec3 ahead = WorldViewUtils::ToVector3XZ(way);
    if (followsCurve) {
        const FixedNumber moment = FixedNumber::FromTwoDecimal(1);
        // Scales the way to the ground covered in a short moment; with the change of height over
        // that same moment it gives the slope of the arc.
        ahead *= (shot.Positioning->Speed() * moment).FloatValue() / glm::length(ahead);
        ahead.y = GetCurveHeight(time + moment) - GetCurveHeight(time);
    }
    Object().transform.SetRotation(WorldViewUtils::LookAlong(ahead));
}

// A thing that lies where it was thrown stands up.
void ProjectileView::ComeToRest() {
    constexpr float kDegreesPerSecond = 500;
    Transform& transform = Object().transform;
    transform.SetRotation(RotateTowards(transform.Rotation(), glm::quat(1, 0, 0, 0),
                                        kDegreesPerSecond * GetEngine().time.delta));
}

float ProjectileView::GetCurveHeight(FixedNumber timeSpent) const {
    // The clamp keeps a shot that outlasts its estimate on the ground. For a flight of 2 seconds,
    // 1 second gives the full height and 0.5 about 0.71 of it.
    const float part = std::clamp(timeSpent.FloatValue() / flightSeconds_, 0.0f, 1.0f);
    return curveHeight_ * std::sin(glm::pi<float>() * part);
}

void ProjectileView::CleanUp() {
    // A view that is cleaned up before it has ended leaves no burst.
    if (!burst || !View()->HasEnded()) return;
    pool_->TryGetParticle(burst, Object().transform.Position(), glm::quat(1, 0, 0, 0));
}

}  // namespace grindle
