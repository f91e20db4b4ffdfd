/*
 * Keeps the plate of a control zone in step with the simulation. Init finds the mesh and scales it
 * to the zone's radius, and each update writes the zone's state into the plate's material.
 */
#include "match/views/thing_views.h"

#include "engine/container/container.h"
#include "engine/render/stage/mesh_drawable.h"
#include "match/runtime/world_sceno_hooks.h"
#include "simulation/entities/entity_control_zone.h"

namespace grindle {

void ControlZoneView::Inject(Container& scope) {
    scope.Get(hooks_);
}

void ControlZoneView::Init(Entity& entity) {
    plate_ = Object().Get<MeshDrawable>();
    if (!entity.ControlZone || !plate_) return;
    const float radius = entity.ControlZone->ZoneRadius().FloatValue();
    Object().transform.SetLocalScale({radius, 1, radius});
}

void ControlZoneView::OnUpdate() {
    const EntityControlZone* zone = GetEntity() ? GetEntity()->ControlZone : nullptr;
    if (!zone || !plate_) return;
    Material& material = plate_->OwnMaterial();
    // A team that is winning the zone outranks its owner: with owner 1 and team 2 winning, the
    // plate has the colour of 2 while captured stays 1.
    const int team =
        zone->CurrentlyWinningTeam() > 0 ? zone->CurrentlyWinningTeam() : zone->OwningTeam();
    material.colour = hooks_->GetTeamColor(team);
    material.timeFill = zone->Progress().FloatValue();
    material.on = zone->Enabled() ? 1.0f : 0.0f;
    material.captured = zone->OwningTeam() > 0 ? 1.0f : 0.0f;
}

}  // namespace grindle
