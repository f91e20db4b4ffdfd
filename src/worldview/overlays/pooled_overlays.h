#pragma once

#include <algorithm>

#include "app/pools/sceno_object_pooling.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/level/level_rules.h"

namespace grindle {

// How many overlays of a kind are made before a match, one for each player.
inline int OverlaysToPrePool(const LevelRules& rules) {
    constexpr int kMost = 10;
    return std::clamp(rules.MaxNumberOfPlayers(), 1, kMost);
}

// An instance from the pool right on a layer of the UI. Null without a prototype.
template <class T>
T* TakeOverlay(ScenoObjectPooling& pool, const ScenoAsset* prototype, SceneObject& layer) {
    T* overlay = pool.TryGetC<T>(prototype, &layer);
    if (overlay) SetParentLocal(overlay->Object(), layer);
    return overlay;
}

}  // namespace grindle
