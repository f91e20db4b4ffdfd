/*
 * Takes the team from the entity of a view, at once if the view has one already and otherwise when
 * Inited tells of it. Painting is also what brings out the hidden objects. On its way into the
 * pool it lets go of its view, and it looks for one again when it comes back.
 */
#include "worldview/views/colour/entity_view_team_color.h"

#include "scenekit/objects/sceno_object_utils.h"
#include "worldview/views/entity_view.h"

namespace grindle {

void EntityViewTeamColor::OnWake() {
    SetAllActive(false, EnableAfterSetColor);
}

void EntityViewTeamColor::OnStart() {
    // Hidden before the base class starts, since that may paint at once and show them again.
    SetAllActive(false, EnableAfterSetColorOnStart);
    FindEntityView();
    AutoTeamColor::OnStart();
}

void EntityViewTeamColor::OnPoolAwake() {
    SetAllActive(false, EnableAfterSetColor);
    SetAllActive(false, EnableAfterSetColorOnStart);
    FindEntityView();
}

void EntityViewTeamColor::OnPoolSleep() {
    AutoTeamColor::OnPoolSleep();
    SetEntityView(nullptr);
}

void EntityViewTeamColor::FindEntityView() {
    if (!entityView_) SetEntityView(GetComponentInParents<EntityView>(Object(), true));
}

void EntityViewTeamColor::SetEntityView(EntityView* view) {
    if (view == entityView_.Get()) return;
    Team = 0;
    ForgetColour();
    entityView_ = view;
    inited_ = view ? Connection(view->Inited, Bind<&EntityViewTeamColor::OnEntityInit>(this))
                   : Connection();
    if (view && view->GetEntity()) OnEntityInit(*view->GetEntity());
}

void EntityViewTeamColor::OnEntityInit(Entity& entity) {
    Team = entity.Team();
}

void EntityViewTeamColor::UpdateColors() {
    AutoTeamColor::UpdateColors();
    // Reached also when the base class leaves the side untinted, so nothing stays hidden for want
    // of a colour.
    SetAllActive(true, EnableAfterSetColor);
    SetAllActive(true, EnableAfterSetColorOnStart);
    for (TintParticle* particles : tintParticles) particles->EnsurePlaying();
}

}  // namespace grindle
