#pragma once

#include <map>
#include <string>

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "scenekit/assets/tessel_asset_loader.h"

namespace grindle {

// The one loader of the program, with all assets that were ever loaded.
class RootAssetsLoader : public TesselAssetLoader {};

// Turns the asset references of the game's data into things of a scene. Every scope has one of its
// own, and what it makes takes its services from that scope.
//
// What is missing gives null everywhere, and no error: the caller knows whether that matters.
class GameAssetLoader : public Live {
  public:
    using Callback = TesselAssetLoader::Callback;

    void Inject(Container& scope);

    LoadedAsset Load(const ScenoAsset* asset) const { return assets_->Load(asset); }
    // The asset as what it is wanted for: a component of its prototype, or the whole object.
    template <class T>
    auto Load(const ScenoAsset* asset) const {
        return Load(asset).template As<T>();
    }
    TaskletPtr LoadAsync(const ScenoAsset* asset, Callback callback) const {
        return assets_->LoadAsync(asset, std::move(callback));
    }
    // Assets that this loader has loaded in this way before come at once.
    TaskletPtr LoadAsyncWithCaching(const ScenoAsset* asset, Callback callback);
    bool HasAsyncCache(const ScenoAsset* asset) const { return FindCached(asset); }

    template <class T>
    T* LoadAndInstantiate(const ScenoAsset* asset, SceneObject* parent) const {
        return InstantiateInjected(Load<T>(asset), parent);
    }
    SceneObject* LoadAndInstantiate(const ScenoAsset* asset, SceneObject* parent) const {
        return InstantiateInjected(Load<SceneObject>(asset), parent);
    }
    SceneObject* InstantiateInjected(const SceneObject* prototype, SceneObject* parent) const;
    SceneObject* InstantiateInjected(const SceneObject* prototype, SceneObject* parent,
                                     glm::vec3 position, const glm::quat& rotation) const;
    template <class T>
    T* InstantiateInjected(const T* prototype, SceneObject* parent) const {
        SceneObject* made = InstantiateInjected(prototype ? &prototype->Object() : nullptr, parent);
        return made ? made->Get<T>() : nullptr;
    }

  private:
    const LoadedAsset* FindCached(const ScenoAsset* asset) const;

    Container* scope_ = nullptr;
    Engine* engine_ = nullptr;
    RootAssetsLoader* assets_ = nullptr;
    std::map<std::string, LoadedAsset, std::less<>> cachedAsyncAssetsById_;
};

}  // namespace grindle
