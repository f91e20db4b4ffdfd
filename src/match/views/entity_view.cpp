/*
 * Keeps a view where its entity is drawn, and calls OnEnded once for each end, which destroys the
 * object unless a derived view does something else.
 */
#include "match/views/entity_view.h"

#include "engine/objects/scene_object.h"
#include "match/runtime/world_view_utils.h"
#include "simulation/entities/entity_position.h"

namespace grindle {

void EntityView::Show(Entity& entity) {
    entity_ = entity;
    // Follow reads this prediction, so it has to start from the real position.
    entity.Positioning->ViewPredictedPosition = entity.Position();
    Follow();
    OnShown();
}

void EntityView::OnUpdate() {
    if (!entity_) return;
    if (HasEnded()) {
        if (!std::exchange(ended_, true)) OnEnded();
        return;
    }
    ended_ = false;  // it was revived
    Follow();
}

void EntityView::OnEnded() {
    Object().Destroy();
}

void EntityView::Follow() {
    glm::vec3 position = WorldViewUtils::ToVector3XZ(entity_->Positioning->ViewPredictedPosition);
    position.y = height_;
    Object().transform.SetPosition(position);
}

}  // namespace grindle
