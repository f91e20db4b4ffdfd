/*
 * Makes pooled instances ahead from an asset; Inject has to run first, as loading the prototype
 * needs the scope's asset loader.
 */
#include "app/pools/sceno_object_pooling.h"

namespace grindle {

void ScenoObjectPooling::Inject(Container& scope) {
    scope_ = &scope;
    scope.Get(assets_);
}

const SceneObject* ScenoObjectPooling::PrePool(const ScenoAsset* asset, int count, int maxCount) {
    const SceneObject* prototype = Load(asset);
    PrePool(prototype, count, maxCount);
    return prototype;
}

}  // namespace grindle
