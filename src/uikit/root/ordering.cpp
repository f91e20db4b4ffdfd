/*
 * Sorts a copy of an object's children by their sort order and then writes the places back,
 * because moving siblings while walking the live list would disturb the walk.
 */
#include "uikit/root/ordering.h"

#include <algorithm>
#include <vector>

#include "engine/objects/scene_object.h"

namespace grindle {

void QZUIOrdering::ApplyOrdering(SceneObject& parent) {
    const auto orderOf = [](const SceneObject* child) {
        const auto* orderable = child->Get<QZUIOrderable>();
        return orderable ? orderable->UISortOrder() : 0;
    };
    std::vector<SceneObject*> children(parent.Children().begin(), parent.Children().end());
    std::stable_sort(children.begin(), children.end(), [&](const auto* one, const auto* other) {
        return orderOf(one) < orderOf(other);
    });
    // Filled from 0 upwards, so a later move does not shift the children already placed.
    for (size_t i = 0; i < children.size(); ++i) children[i]->SetSiblingIndex(i);
}

}  // namespace grindle
