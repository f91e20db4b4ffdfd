#pragma once

#include "app/assets/game_asset_loader.h"
#include "scenekit/pools/sceno_object_pool.h"

namespace grindle {

// The pool of a scope: it takes prototypes as the game's data names them, and injects each new
// instance.
class ScenoObjectPooling : public ScenoObjectPool {
  public:
    using ScenoObjectPool::PrePool;
    using ScenoObjectPool::TryGetC;

    void Inject(Container& scope) override;
    // Instances that are lent out end with the pool's scope, as their services do.
    void OnDestroy() override { TakeBack(); }
    Container* Scope() const override { return scope_; }

    // Makes instances ahead; returns the prototype, or null when there is none.
    const SceneObject* PrePool(const ScenoAsset* asset, int count, int maxCount);
    // Load and TryGetC return null without a prototype.
    const SceneObject* Load(const ScenoAsset* asset) const {
        return assets_->Load<SceneObject>(asset);
    }
    template <class T, class... Place>
    T* TryGetC(const ScenoAsset* asset, const Place&... place) {
        return TryGetC(static_cast<const T*>(assets_->Load<T>(asset)), place...);
    }
    template <class... Place>
    PooledParticle* TryGetEffect(const ScenoAsset* asset, const Place&... place) {
        return TryGetParticle(Load(asset), place...);
    }

  private:
    Container* scope_ = nullptr;
    GameAssetLoader* assets_ = nullptr;
};

}  // namespace grindle
