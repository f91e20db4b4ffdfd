/*
 * Ties a component to the EntityView on or above it and hands it each entity which that view gets.
 * The entity comes through Inited or, when the view is already bound, straight from the search;
 * both ways lead to OnInit, which undoes the earlier binding first.
 */
#include "worldview/views/entity_view_component.h"

#include "foundation/core/error_codes.h"
#include "foundation/logging/logger.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/entities/entity_position.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {

void AbstactEntityViewComponent::TryFindView() {
    // Enabling runs this again and again; without the return, Inited would get a second listener.
    if (view_) return;
    view_ = GetComponentInParents<EntityView>(Object(), true);
    if (!view_) return;
    view_->Inited.Add(Bind<&AbstactEntityViewComponent::OnInit>(this));
    if (view_->HasInitialised()) OnInit(*view_->GetEntity());
}

void AbstactEntityViewComponent::OnInit(Entity& entity) {
    Unbind();
    entity_ = entity;
    Init(entity);
}

void AbstactEntityViewComponent::OnStart() {
    TryFindView();
    if (entity_) return;
    Logger::Error(ErrorCodes::Asset, ToString() + " component was started without Entity @ " +
                                         GetHierarchicalPath(Object()));
    SetEnabled(false);
}

void AbstactEntityViewComponent::OnDestroy() {
    Unbind();
}

void AbstactEntityViewComponent::Unbind() {
    if (!entity_) return;
    // CleanUp comes before the reset, so overrides can still use GetEntity.
    CleanUp();
    entity_ = nullptr;
}

void BasicEntityView::OnUpdate() {
    if (!GetEntity()) return;
    Object().transform.SetPosition(
        WorldViewUtils::ToVector3XZ(GetEntity()->Positioning->ViewPredictedPosition));
}

}  // namespace grindle
