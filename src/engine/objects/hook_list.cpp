/*
 * Each component stores its own index in the list, so leaving it needs no search.
 */
#include "engine/objects/hook_list.h"

namespace grindle {

void HookList::Add(Component& component) {
    component.places_[place_] = components_.size();
    components_.push_back(&component);
}

void HookList::Remove(Component& component) {
    size_t& place = component.places_[place_];
    if (place == Component::kNotListed) return;
    // Erasing would shift the others under a running visit.
    components_[place] = nullptr;
    place = Component::kNotListed;
    gaps_ = true;
}

// With A, null, C, the place of C goes from 2 to 1.
void HookList::CloseGaps() {
    size_t kept = 0;
    for (Component* component : components_) {
        if (!component) continue;
        component->places_[place_] = kept;
        components_[kept++] = component;
    }
    components_.resize(kept);
    gaps_ = false;
}

}  // namespace grindle
