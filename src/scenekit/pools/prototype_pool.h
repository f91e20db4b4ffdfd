#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "scenekit/pools/pooled_sceno_object.h"

namespace grindle {

class ScenoObjectPool;

// The instances of one prototype. Each is either in use or asleep: inactive, and out of the way in
// the pool's container. A full pool makes no more instances, or keeps no more, without a word.
class PrototypePool : public std::enable_shared_from_this<PrototypePool> {
  public:
    const int32_t PrototypeId;
    const Weak<ScenoObjectPool> Parent;
    int MaxCreateSize = 0;
    int MaxPoolSize = 0;
    bool SimulateAwakeStart = false;
    bool HasPoolInterface = false;  // instances have components that want to know

    PrototypePool(int32_t prototypeId, ScenoObjectPool& parent);

    // The instance that has slept longest, or a new one; null when there may be no more.
    PooledScenoObject* TryGet(const SceneObject& prototype, SceneObject* parent, glm::vec3 worldPos,
                              const glm::quat& worldRotation);
    // Makes instances ahead of need, whatever the limits say.
    void PrePool(const SceneObject& prototype, int count);
    void Release(PooledScenoObject* instance);
    // Destroys the instances that are in use.
    void TakeBack();

    int CreatedCount() const { return static_cast<int>(instances_.size()); }
    // Counts instances that sleep, also those that were destroyed meanwhile.
    int AsleepCount() const { return static_cast<int>(asleep_.size()); }

    void OnInstanceDestroyed(PooledScenoObject& instance) { std::erase(instances_, &instance); }

  private:
    ScenoObjectPool& CheckUse(const SceneObject& prototype, const char* use) const;
    PooledScenoObject& Create(const SceneObject& prototype, glm::vec3 worldPos,
                              const glm::quat& worldRotation);
    PooledScenoObject* TakeAsleep();
    void PutAsleep(PooledScenoObject& instance);
    void Wake(PooledScenoObject& instance);

    std::vector<PooledScenoObject*> instances_;  // all that exist
    std::vector<Weak<PooledScenoObject>> asleep_;
};

}  // namespace grindle
