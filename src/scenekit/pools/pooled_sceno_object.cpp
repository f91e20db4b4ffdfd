#include "scenekit/pools/pooled_sceno_object.h"

#include "foundation/logging/logger.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "scenekit/pools/prototype_pool.h"

namespace grindle {

PooledScenoObject::~PooledScenoObject() {
    if (Pool) Pool->OnInstanceDestroyed(*this);
}

void PooledScenoObject::Release() {
    if (Pool) {
        Pool->Release(this);
    } else {
        Object().Destroy();
    }
}

void PooledScenoObject::Release(SceneObject* object) {
    if (!object) return;
    if (auto* pooled = object->Get<PooledScenoObject>()) {
        pooled->Release();
        return;
    }
    Logger::Warn("Tried to release ScenoObject not in pool - " + GetHierarchicalPath(*object));
    object->Destroy();
}

}  // namespace grindle
