/*
 * Merges what the enabled components of an object wish along one axis into a single wish, and lets
 * a LayoutItem override its numbers.
 */
#include "engine/ui/layout/layout_item.h"

#include <algorithm>

#include "engine/objects/scene_object.h"
#include "engine/ui/layout/layout.h"

namespace grindle {

void LayoutItem::SetHint(const LayoutHint& hint) {
    hint_ = hint;
    RequestLayout(*this);
}

LayoutWish WishOf(const SceneObject& object, int axis) {
    LayoutWish wish;
    const LayoutItem* item = nullptr;
    for (const Component* component : object.Components()) {
        if (!component->Enabled()) continue;
        if (const auto* source = dynamic_cast<const LayoutSource*>(component)) {
            const LayoutWish one = source->Wish(axis);
            wish = {std::max(wish.min, one.min), std::max(wish.preferred, one.preferred),
                    std::max(wish.flexible, one.flexible)};
        } else if (const auto* found = dynamic_cast<const LayoutItem*>(component)) {
            item = found;
        }
    }
    // Applied after the loop, so the order of components doesn't matter and a hint may also lower
    // a number.
    if (item) {
        const LayoutHint& hint = item->Hint();
        if (hint.min[axis] >= 0) wish.min = hint.min[axis];
        if (hint.preferred[axis] >= 0) wish.preferred = hint.preferred[axis];
        if (hint.flexible[axis] >= 0) wish.flexible = hint.flexible[axis];
    }
    // A preferred size never falls below the minimum: a min of 50 with a preferred of 30 gives 50.
    wish.preferred = std::max(wish.preferred, wish.min);
    return wish;
}

}  // namespace grindle
