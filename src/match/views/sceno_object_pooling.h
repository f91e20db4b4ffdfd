#pragma once

#include "scenekit/pools/sceno_object_pool.h"

namespace grindle {

class Container;
class ViewContent;
struct ScenoAsset;

// The pool of a match: it takes prototypes as the game's data names them, and injects each new
// instance.
class ScenoObjectPooling : public ScenoObjectPool {
  public:
    using ScenoObjectPool::PrePool;

    void Inject(Container& scope) override;
    void OnInjected() override;

    // The prototype, or null when there is none.
    const SceneObject* PrePool(const ScenoAsset* asset, int count, int maxCount);
    // Each is null without a prototype.
    const SceneObject* Load(const ScenoAsset* asset) const;
    template <class... Place>
    PooledParticle* TryGetEffect(const ScenoAsset* asset, const Place&... place) {
        return TryGetParticle(Load(asset), place...);
    }

  private:
    void OnInstanceCreated(PooledScenoObject& instance);

    Container* scope_ = nullptr;
    ViewContent* content_ = nullptr;
};

}  // namespace grindle
