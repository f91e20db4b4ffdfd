/*
 * Ties a pooled element of the UI to the view of an entity. SetEntity stores both and listens for
 * the view's removal before it calls Init, so overrides can already use them.
 */
#include "worldview/overlays/per_entity_overlay_base.h"

#include "scenekit/pools/pooled_sceno_object.h"

namespace grindle {

void PerEntityOverlayBase::SetEntity(EntityView& view) {
    view_ = &view;
    entity_ = view.GetEntity();
    removed_ = Connection(view.Removed, Bind<&PerEntityOverlayBase::OnViewRemoved>(this));
    Init();
}

void PerEntityOverlayBase::SetTracking() {
    if (view_) Track(view_->Object(), {0, 0}, GetWorldOffset());
}

void PerEntityOverlayBase::UpdateTracking() {
    // Without an entity the last offset stays.
    if (entity_) WorldOffset = GetWorldOffset();
    QZUIWorldTracker::UpdateTracking();
}

void PerEntityOverlayBase::Remove() {
    PooledScenoObject::Release(&Object());
}

void PerEntityOverlayBase::CleanUp() {
    removed_.Disconnect();
    view_ = nullptr;
    entity_ = nullptr;
}

}  // namespace grindle
