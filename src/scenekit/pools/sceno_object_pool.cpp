#include "scenekit/pools/sceno_object_pool.h"

#include "engine/frame/engine.h"

namespace grindle {

void ScenoObjectPool::PrePool(const SceneObject* prototype, int count, int maxCount) {
    if (!prototype) return;
    const std::shared_ptr<PrototypePool> pool = GetOrCreatePool(*prototype);
    if (maxCount >= 1) count -= pool->CreatedCount();
    pool->PrePool(*prototype, count);
}

PooledScenoObject* ScenoObjectPool::TryGet(const SceneObject* prototype, glm::vec3 worldPos,
                                           const glm::quat& worldRotation, SceneObject* parent) {
    if (!prototype) return nullptr;
    return GetOrCreatePool(*prototype)->TryGet(*prototype, parent, worldPos, worldRotation);
}

PooledScenoObject* ScenoObjectPool::TryGet(const SceneObject* prototype, SceneObject* parent) {
    return TryGet(prototype, parent, glm::vec3(0), glm::quat(1, 0, 0, 0), true, true);
}

PooledScenoObject* ScenoObjectPool::TryGet(const SceneObject* prototype, SceneObject* parent,
                                           glm::vec3 position, const glm::quat& rotation,
                                           bool posIsLocal, bool rotIsLocal) {
    const glm::vec3 worldPos =
        parent && posIsLocal ? parent->transform.PointToWorld(position) : position;
    const glm::quat worldRotation =
        parent && rotIsLocal ? parent->transform.Rotation() * rotation : rotation;
    return TryGet(prototype, worldPos, worldRotation, parent);
}

void ScenoObjectPool::TakeBack() {
    for (const auto& [id, pool] : poolsByInstanceId_) pool->TakeBack();
}

PooledParticle* ScenoObjectPool::ParticleOf(PooledScenoObject* instance) {
    if (!instance) return nullptr;
    if (auto* particle = instance->Object().Get<PooledParticle>()) return particle;
    auto& particle = instance->Object().Add<PooledParticle>();
    particle.OnPoolAwake();
    instance->Pool->HasPoolInterface = true;
    return &particle;
}

std::shared_ptr<PrototypePool> ScenoObjectPool::GetOrCreatePool(const SceneObject& prototype) {
    std::shared_ptr<PrototypePool>& pool = poolsByInstanceId_[prototype.Id()];
    if (!pool) {
        pool = std::make_shared<PrototypePool>(prototype.Id(), *this);
        pool->HasPoolInterface = prototype.Get<IPoolableScenoObject>();
        SetupPoolSettings(*pool, prototype);
    }
    return pool;
}

void ScenoObjectPool::SetupPoolSettings(PrototypePool& pool, const SceneObject& prototype) {
    const auto* settings = prototype.Get<PoolingSettings>();
    pool.MaxCreateSize = settings ? settings->MaxCreateSize : DefaultMaxCreateSize;
    pool.MaxPoolSize = settings ? settings->MaxPoolSize : DefaultMaxPoolSize;
    pool.SimulateAwakeStart = settings && settings->SimulateAwakeStart;
}

SceneObject& ScenoObjectPool::SleptContainer() {
    if (!sleptContainer_) {
        sleptContainer_ = &GetEngine().Create("slept", &Object());
        sleptContainer_->SetActive(false);
    }
    return *sleptContainer_.Get();
}

}  // namespace grindle
