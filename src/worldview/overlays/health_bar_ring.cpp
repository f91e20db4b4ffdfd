/*
 * Fills a ring in proportion to an entity's health and keeps it at the place of the entity's view.
 * Init runs the first update itself, so world_ must be injected before it. The ring destroys its
 * own object once the entity is dead, its view is gone or the world has ended.
 */
#include "worldview/overlays/health_bar_ring.h"

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "engine/render/stage/camera.h"
#include "simulation/core/world.h"

namespace grindle {

void HealthBarRing::Inject(Container& scope) {
    scope.Get(world_);
}

void HealthBarRing::Init(EntityView& view) {
    view_ = &view;
    entity_ = view.GetEntity();
    if (teamColors) teamColors->Team = entity_->Team();
    OnLateUpdate();
}

void HealthBarRing::OnLateUpdate() {
    if (!entity_ || entity_->IsDead() || !view_ || world_->HasEnded()) return Object().Destroy();
    if (hpRing) hpRing->SetFillAmount((entity_->Health() / entity_->MaxHealth()).FloatValue());
    Transform& transform = Object().transform;
    transform.SetPosition(view_->Position());
    const Camera* camera = GetEngine().stage.MainCamera();
    if (!camera) return;
    // The ring begins at the same side, however the camera turns.
    glm::vec3 angles = ToEuler(transform.Local().rotation);
    // Only the turn about y comes from the camera; x and z keep the ring's own tilt.
    angles.y = ToEuler(camera->Object().transform.Rotation()).y;
    transform.SetLocalRotation(FromEuler(angles));
}

}  // namespace grindle
