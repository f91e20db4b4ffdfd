#include "match/views/thing_views.h"

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "engine/render/stage/mesh_drawable.h"
#include "match/runtime/world_sceno_hooks.h"
#include "match/runtime/world_view_utils.h"
#include "match/views/view_content.h"
#include "simulation/entities/entity_control_zone.h"

namespace grindle {

void ThingView::OnUpdate() {
    EntityView::OnUpdate();
    if (spin == 0) return;
    Transform& transform = Object().transform;
    transform.SetRotation(transform.Rotation() * FromEuler({0, spin * GetEngine().time.delta, 0}));
}

// --- Shots

void ShotView::Inject(Container& scope) {
    scope.Get(content_);
}

void ShotView::OnShown() {
    constexpr float kMuzzleHeight = 0.85f;
    height_ = kMuzzleHeight;
    Follow();
    const FVector way = GetEntity()->TargetPosition() - GetEntity()->Position();
    if (way.HasMagnitude()) Object().transform.SetRotation(WorldViewUtils::ToRotationY(way));
}

void ShotView::OnEnded() {
    if (!burst.empty()) {
        SceneObject& effect = GetEngine().Instantiate(
            content_->Get(burst), Object().transform.Position(), glm::quat(1, 0, 0, 0));
        effect.DestroyAfter(1);
    }
    EntityView::OnEnded();
}

// --- Zones

void ControlZoneView::Inject(Container& scope) {
    scope.Get(hooks_);
}

void ControlZoneView::OnShown() {
    plate_ = Object().Get<MeshDrawable>();
    if (!GetEntity()->ControlZone || !plate_) return;
    const float radius = GetEntity()->ControlZone->ZoneRadius().FloatValue();
    Object().transform.SetLocalScale({radius, 1, radius});
}

void ControlZoneView::OnUpdate() {
    EntityView::OnUpdate();
    const EntityControlZone* zone = GetEntity() ? GetEntity()->ControlZone : nullptr;
    if (!zone || !plate_) return;
    Material& material = plate_->OwnMaterial();
    const int team =
        zone->CurrentlyWinningTeam() > 0 ? zone->CurrentlyWinningTeam() : zone->OwningTeam();
    material.colour = hooks_->GetTeamColor(team);
    material.timeFill = zone->Progress().FloatValue();
    material.on = zone->Enabled() ? 1.0f : 0.0f;
    material.captured = zone->OwningTeam() > 0 ? 1.0f : 0.0f;
}

}  // namespace grindle
