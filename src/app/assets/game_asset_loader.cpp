/*
 * Loads assets with a cache by id, and makes objects that belong to the scope given to Inject.
 * Only LoadAsyncWithCaching fills the cache.
 */
#include "app/assets/game_asset_loader.h"

namespace grindle {

void GameAssetLoader::Inject(Container& scope) {
    scope_ = &scope;
    scope.Get(engine_, assets_);
}

const LoadedAsset* GameAssetLoader::FindCached(const ScenoAsset* asset) const {
    if (!asset) return nullptr;
    const auto cached = cachedAsyncAssetsById_.find(asset->id);
    // An entry without an asset counts as not cached, so a missing asset is asked for again.
    return cached != cachedAsyncAssetsById_.end() && cached->second ? &cached->second : nullptr;
}

TaskletPtr GameAssetLoader::LoadAsyncWithCaching(const ScenoAsset* asset, Callback callback) {
    if (!callback) return nullptr;
    if (const LoadedAsset* cached = FindCached(asset)) {
        // Gets a copy, since a load begun in the callback could replace the cached entry.
        callback(LoadedAsset(*cached));  // the callback may load more
        return nullptr;
    }
    // Without an asset there is no id to store a result under.
    if (!asset) return LoadAsync(asset, std::move(callback));
    return LoadAsync(asset, [loader = Weak<GameAssetLoader>(this), id = asset->id,
                             callback = std::move(callback)](const LoadedAsset& made) {
        // The caller's callback is dropped as well in this case.
        if (!loader) return;  // the scope has ended meanwhile
        // Stored before the callback runs, so that a request for the same asset from inside it is
        // answered at once.
        loader->cachedAsyncAssetsById_[id] = made;
        callback(made);
    });
}

SceneObject* GameAssetLoader::InstantiateInjected(const SceneObject* prototype,
                                                  SceneObject* parent) const {
    return prototype ? &engine_->Instantiate(*prototype, parent, scope_) : nullptr;
}

SceneObject* GameAssetLoader::InstantiateInjected(const SceneObject* prototype, SceneObject* parent,
                                                  glm::vec3 position,
                                                  const glm::quat& rotation) const {
    return prototype ? &engine_->Instantiate(*prototype, position, rotation, parent, scope_)
                     : nullptr;
}

}  // namespace grindle
