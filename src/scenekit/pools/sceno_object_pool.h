#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>

#include "foundation/logging/logger.h"
#include "foundation/signals/signal.h"
#include "scenekit/pools/pooled_particle.h"
#include "scenekit/pools/prototype_pool.h"

namespace grindle {

// Keeps instances of prototypes between uses: effects, projectiles, rows of lists. Showing one more
// then costs no copy. What is taken from a pool is released, never destroyed.
class ScenoObjectPool : public Component {
  public:
    // The limit for prototypes without PoolingSettings.
    int DefaultMaxPoolSize = 0;
    int DefaultMaxCreateSize = 0;

    Signal<PooledScenoObject&> InstanceCreated;
    Signal<PooledScenoObject&> InstanceReused;
    Signal<PooledScenoObject&> InstanceSlept;

    // Makes instances ahead. With a maximum of 1 or more, those that exist already count.
    void PrePool(const SceneObject* prototype, int count, int maxCount);

    // An instance; null without a prototype, and when there may be no more of them.
    virtual PooledScenoObject* TryGet(const SceneObject* prototype, glm::vec3 worldPos,
                                      const glm::quat& worldRotation,
                                      SceneObject* parent = nullptr);
    // An instance at the parent's place.
    PooledScenoObject* TryGet(const SceneObject* prototype, SceneObject* parent);
    PooledScenoObject* TryGet(const SceneObject* prototype, SceneObject* parent, glm::vec3 position,
                              const glm::quat& rotation, bool posIsLocal, bool rotIsLocal);

    // Effects, with all the ways to say where. They return to the pool by themselves.
    template <class... Place>
    PooledParticle* TryGetParticle(const SceneObject* prototype, const Place&... place) {
        return ParticleOf(TryGet(prototype, place...));
    }
    // Takes a component of the prototype, and returns that component of the instance.
    template <class T, class... Place>
    T* TryGetC(const T* prototype, const Place&... place);

    // Destroys what is lent out, wherever it is.
    void TakeBack();

    std::shared_ptr<PrototypePool> GetOrCreatePool(const SceneObject& prototype);
    virtual void SetupPoolSettings(PrototypePool& pool, const SceneObject& prototype);
    // The scope whose services new instances take; null for none.
    virtual Container* Scope() const { return nullptr; }
    // The object below which sleeping instances are kept, out of sight.
    virtual SceneObject& SleptContainer();

    static constexpr auto Fields() {
        return FieldsOf<&ScenoObjectPool::DefaultMaxPoolSize,
                        &ScenoObjectPool::DefaultMaxCreateSize>();
    }

  private:
    PooledParticle* ParticleOf(PooledScenoObject* instance);

    std::map<int32_t, std::shared_ptr<PrototypePool>> poolsByInstanceId_;
    Weak<SceneObject> sleptContainer_;
};

template <class T, class... Place>
T* ScenoObjectPool::TryGetC(const T* prototype, const Place&... place) {
    if (!prototype) return nullptr;
    PooledScenoObject* instance = TryGet(&prototype->Object(), place...);
    if (!instance) return nullptr;
    if (T* component = instance->Object().template Get<T>()) return component;
    // An instance without that component is nobody's, so nobody could give it back.
    instance->Release();
    Logger::Warn("Missing component " + std::string(TypeName<T>()) + " in " +
                 prototype->Object().name);
    return nullptr;
}

}  // namespace grindle
