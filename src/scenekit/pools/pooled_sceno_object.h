#pragma once

#include <cstdint>
#include <memory>

#include "engine/objects/fields.h"

namespace grindle {

class PrototypePool;

// Links an instance to its pool. Whoever keeps an instance for long keeps its Uid as well: once
// that has changed, the object was given to somebody else.
class PooledScenoObject : public Component {
  public:
    uint32_t Uid = 0;    // a new one each time it wakes
    bool Alive = false;  // in use
    std::shared_ptr<PrototypePool> Pool;

    // Gives the object back to its pool, or destroys it when it has none.
    void Release();
    static void Release(SceneObject* object);

    ~PooledScenoObject() override;
};

// Stands on a prototype whose pool has limits of its own. Below 1 there is none.
class PoolingSettings : public Component {
  public:
    int MaxCreateSize = 0;  // instances that may exist
    int MaxPoolSize = 0;    // instances that are kept asleep
    // Objects that wake are told so as if they were new.
    bool SimulateAwakeStart = false;

    static constexpr auto Fields() {
        return FieldsOf<&PoolingSettings::MaxCreateSize, &PoolingSettings::MaxPoolSize,
                        &PoolingSettings::SimulateAwakeStart>();
    }
};

}  // namespace grindle
