/*
 * Gives a scene object one entity to show, tells listeners through Inited, and checks on each
 * update whether that entity has ended. Pool sleep and destruction both end in CleanUp, which
 * sends Removed once for each Init.
 */
#include "worldview/views/entity_view.h"

#include "foundation/core/error_codes.h"
#include "foundation/logging/logger.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "scenekit/pools/pooled_sceno_object.h"
#include "simulation/entities/entity_position.h"
#include "simulation/players/world_player.h"
#include "worldview/views/entity_vfx_view.h"

namespace grindle {

void EntityView::OnWake() {
    AddMissingComponent<EntityVfxView>(Object());
    Object().layer = kLayer;
}

void EntityView::Init(Entity& entity) {
    if (initialised_) {
        Logger::Error(ErrorCodes::CallbackLeaks,
                      "Trying to init an EntityView that is already intitialised.");
    }
    entity_ = entity;
    entity.Positioning->ViewPredictedPosition = entity.Position();
    // Set before the dispatch, so a component that looks for its view during Inited already finds
    // it bound.
    initialised_ = true;
    Inited.Dispatch(entity);
    UpdateLayers();
}

void EntityView::UpdateLayers() {
    SetLayerAndChildLayers(&Object(), Object().layer);
}

// A hero whose player has left his team is taken away whatever else was to be seen.
void EntityView::OnUpdate() {
    if (!initialised_ || !HasEnded()) return;
    if (AutoRemove || (entity_->Team() == 0 && entity_->Owner.Uid() != 0)) TakeAway();
}

void EntityView::TakeAway() {
    if (pooled_) {
        PooledScenoObject::Release(&Object());
    } else {
        Object().Destroy();
    }
}

void EntityView::CleanUp() {
    // The flag is cleared first, so a second call sends nothing; entity_ stays set for the
    // listeners.
    if (std::exchange(initialised_, false)) Removed.Dispatch(*this);
}

}  // namespace grindle
