#include "scenekit/pools/prototype_pool.h"

#include <algorithm>
#include <atomic>
#include <string>
#include <utility>

#include "engine/frame/engine.h"
#include "foundation/core/errors.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "scenekit/pools/poolable.h"
#include "scenekit/pools/sceno_object_pool.h"

namespace grindle {

namespace {

// A number that no instance had before, whichever pool it is in.
uint32_t NextUid() {
    static std::atomic<uint32_t> last{0};
    return ++last;
}

template <class Tell>
void ForEachPoolable(const SceneObject& object, Tell tell) {
    const size_t count = object.Components().size();
    for (size_t i = 0; i < std::min(count, object.Components().size()); ++i) {
        if (auto* poolable = dynamic_cast<IPoolableScenoObject*>(object.Components()[i])) {
            tell(*poolable);
        }
    }
}

}  // namespace

PrototypePool::PrototypePool(int32_t prototypeId, ScenoObjectPool& parent)
    : PrototypeId(prototypeId), Parent(&parent) {}

PooledScenoObject* PrototypePool::TryGet(const SceneObject& prototype, SceneObject* parent,
                                         glm::vec3 worldPos, const glm::quat& worldRotation) {
    ScenoObjectPool& pool = CheckUse(prototype, "TryGet");
    if (!parent) parent = &pool.Object();
    PooledScenoObject* instance = TakeAsleep();
    const bool reused = instance;
    if (!reused) {
        if (MaxCreateSize >= 1 && CreatedCount() >= MaxCreateSize) return nullptr;
        instance = &Create(prototype, worldPos, worldRotation);
    }
    SceneObject& object = instance->Object();
    object.SetParent(parent);
    if (reused) object.transform.SetPose(worldPos, worldRotation);
    object.SetActive(true);
    if (reused && SimulateAwakeStart) {
        std::vector<Component*> components;
        object.FindAll(components);
        for (Component* component : components) component->OnWake();
        for (Component* component : components) component->OnStart();
    }
    if (reused) pool.InstanceReused.Dispatch(*instance);
    Wake(*instance);
    return instance;
}

void PrototypePool::PrePool(const SceneObject& prototype, int count) {
    CheckUse(prototype, "PrePool");
    for (int i = 0; i < count; ++i) {
        PutAsleep(Create(prototype, glm::vec3(0), glm::quat(1, 0, 0, 0)));
    }
}

ScenoObjectPool& PrototypePool::CheckUse(const SceneObject& prototype, const char* use) const {
    ScenoObjectPool* pool = Parent.Get();
    if (!pool) throw Error("Sceno Object Pool already destroyed");
    if (prototype.Id() != PrototypeId) {
        throw Error("Instance ids do not match: " + std::to_string(PrototypeId) + " vs " +
                    std::to_string(prototype.Id()) + " to " + use + " " + prototype.ToString());
    }
    return *pool;
}

PooledScenoObject& PrototypePool::Create(const SceneObject& prototype, glm::vec3 worldPos,
                                         const glm::quat& worldRotation) {
    ScenoObjectPool& pool = *Parent.Get();
    std::unique_ptr<SceneObject> copy = prototype.Copy();
    copy->transform.SetPose(worldPos, worldRotation);
    // An instance knows where it belongs from its first hook on.
    auto& instance = AddMissingComponent<PooledScenoObject>(*copy);
    instance.Pool = shared_from_this();
    instances_.push_back(&instance);
    SceneObject& object = pool.GetEngine().Place(std::move(copy), nullptr, pool.Scope());
    if (auto* settings = object.Get<PoolingSettings>()) settings->Remove();
    pool.InstanceCreated.Dispatch(instance);
    return instance;
}

PooledScenoObject* PrototypePool::TakeAsleep() {
    while (!asleep_.empty()) {
        PooledScenoObject* instance = asleep_.front().Get();
        asleep_.erase(asleep_.begin());
        if (instance) return instance;
    }
    return nullptr;
}

void PrototypePool::Wake(PooledScenoObject& instance) {
    instance.Alive = true;
    instance.Uid = NextUid();
    if (!HasPoolInterface) return;
    ForEachPoolable(instance.Object(), [](IPoolableScenoObject& each) { each.OnPoolAwake(); });
}

void PrototypePool::Release(PooledScenoObject* instance) {
    if (!instance) return;
    SceneObject& object = instance->Object();
    if (!Parent) return object.Destroy();
    if (!std::exchange(instance->Alive, false)) return;
    const Weak<PooledScenoObject> handle = instance;
    if (HasPoolInterface) {
        ForEachPoolable(object, [](IPoolableScenoObject& each) { each.OnPoolSleep(); });
    }
    if (!handle) return;
    if (MaxPoolSize < 1 || AsleepCount() < MaxPoolSize) {
        PutAsleep(*instance);
    } else {
        object.Destroy();
    }
}

void PrototypePool::TakeBack() {
    const std::vector<PooledScenoObject*> instances = instances_;
    for (PooledScenoObject* instance : instances) {
        if (std::exchange(instance->Alive, false)) instance->Object().DestroyNow();
    }
}

void PrototypePool::PutAsleep(PooledScenoObject& instance) {
    const Weak<PooledScenoObject> handle = &instance;
    ScenoObjectPool& pool = *Parent.Get();
    instance.Object().SetParent(&pool.SleptContainer());
    instance.Object().SetActive(false);
    pool.InstanceSlept.Dispatch(instance);
    if (handle) asleep_.push_back(handle);
}

}  // namespace grindle
