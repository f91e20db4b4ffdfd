#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/objects/component.h"
#include "foundation/signals/signal.h"
#include "protostore/assets/assets.h"
#include "scenekit/assets/loaded_asset.h"

namespace grindle {

class IconSheet;
class Prototypes;
class ResourceStore;

// Turns the asset references of records into things that can be shown. Every asset is a packaged
// resource, found under "Managed/" and its id: the text of a prototype, a picture, or a film. Those
// under "icons/" are the icons of the UI.
//
// What is missing or broken gives an empty asset.
class TesselAssetLoader : public Component {
  public:
    using Callback = std::function<void(const LoadedAsset& asset)>;

    Signal<TesselAssetLoader&, const ScenoAsset&> OnBeforeLoad;

    // The asset of a reference; for null an empty one.
    virtual LoadedAsset Load(const ScenoAsset* asset);
    template <class T>
    auto Load(const ScenoAsset* asset) {
        return Load(asset).template As<T>();
    }
    // Loads in a later frame, once, unless the routine is stopped; each frame reads one picture at
    // most. A null reference calls back at once and starts none.
    TaskletPtr LoadAsync(const ScenoAsset* asset, Callback callback);

    void Inject(Container& scope) override;

  private:
    LoadedAsset LoadManaged(const std::string& id);
    std::shared_ptr<const Sprite> LoadPicture(const std::string& id);
    Routine LoadLater(std::string id, Callback callback);

    const ResourceStore* resources_ = nullptr;
    Prototypes* prototypes_ = nullptr;
    const IconSheet* icons_ = nullptr;
    std::map<std::string, std::shared_ptr<const Sprite>, std::less<>> pictures_;
    int64_t lastPictureFrame_ = -1;  // in which one was read
};

}  // namespace grindle
