#pragma once

#include "engine/objects/scene_object.h"
#include "scenekit/pools/pooled_sceno_object.h"

namespace grindle {

// Refers to an object of a pool for as long as it is lent out: once that was given back it reads
// null, also when somebody else has the object by then.
class PooledReference {
  public:
    PooledReference() = default;
    PooledReference(PooledScenoObject* target)  // NOLINT: made to convert
        : target_(target), uid_(target ? target->Uid : 0) {}

    PooledScenoObject* Target() const {
        PooledScenoObject* target = target_.Get();
        return target && target->Uid == uid_ && target->Alive ? target : nullptr;
    }

  private:
    Weak<PooledScenoObject> target_;
    uint32_t uid_ = 0;
};

}  // namespace grindle
