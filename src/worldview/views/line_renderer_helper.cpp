/*
 * Picks the two ends of a line in Init and writes their places into the LineRenderer beside it on
 * each UpdatePositioning. Each end holds a view and perhaps a bone, looked up once in Init.
 */
#include "worldview/views/line_renderer_helper.h"

#include "engine/container/container.h"
#include "engine/render/stage/world_sprites.h"
#include "worldview/views/entity_view.h"
#include "worldview/views/world_view.h"

namespace grindle {

void LineRendererHelper::Inject(Container& scope) {
    scope.Get(worldView_);
}

void LineRendererHelper::Init(EntityView& producer, EntityView* target) {
    EntityView* start = &producer;
    // The producer must already be bound to an entity here.
    const Entity* parent = producer.GetEntity()->Parent();
    if (targetType == LineTargetType::FromProducerParentToTarget && parent) {
        // A parent without a view leaves the line starting at the producer.
        if (EntityView* shooter = worldView_->Get(parent)) start = shooter;
    }
    from_ = FindEnd(start, attachToBoneFrom);
    to_ = FindEnd(target, attachToBoneTo);
    UpdatePositioning();
}

void LineRendererHelper::UpdatePositioning(glm::vec3 additionalOffset) {
    auto* line = Object().Get<LineRenderer>();
    if (!line) return;
    if (from_.view) line->from = PlaceOf(from_, additionalOffset);
    if (to_.view) line->to = PlaceOf(to_, additionalOffset);
}

void LineRendererHelper::SetPosTo(glm::vec3 position) {
    if (auto* line = Object().Get<LineRenderer>()) line->to = position;
}

LineRendererHelper::End LineRendererHelper::FindEnd(EntityView* view, const std::string& bone) {
    const bool hasBone = view && !bone.empty();
    return {view, hasBone ? view->Object().FindInChildren(bone) : nullptr};
}

glm::vec3 LineRendererHelper::PlaceOf(const End& end, glm::vec3 offset) const {
    const Entity* entity = end.view->GetEntity();
    if (end.bone && entity && entity->IsAlive()) return end.bone->transform.Position();
    // Used when there is no bone or the entity is not alive: a view at (2, 0, 3) with a base
    // height of 1.5 and no offset gives (2, 1.5, 3).
    return end.view->Object().transform.Position() + glm::vec3(0, lineBaseHeight, 0) + offset;
}

}  // namespace grindle
