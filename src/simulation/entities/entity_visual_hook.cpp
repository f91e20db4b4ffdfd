/*
 * Tracks running effect sets by address, so a stop has to pass the same object as its start; empty
 * sets are neither tracked nor announced.
 */
#include "simulation/entities/entity_visual_hook.h"

#include <algorithm>

namespace grindle {

void EntityVisualHook::StartVfxSet(const VfxSet& set) {
    if (set.empty()) return;
    active_.push_back(&set);
    VfxSetToggled.TryDispatch(set, true);
}

void EntityVisualHook::StopVfxSet(const VfxSet& set) {
    if (set.empty()) return;
    const auto found = std::find(active_.begin(), active_.end(), &set);
    if (found != active_.end()) active_.erase(found);
    VfxSetToggled.TryDispatch(set, false);
}

}  // namespace grindle
