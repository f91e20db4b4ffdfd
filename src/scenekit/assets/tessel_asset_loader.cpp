/*
 * Resolves an asset id to a prototype, sprite or film, judging by the bytes of the resource. Load
 * does so at once and LoadAsync from a routine in a later frame; both announce a non-null
 * reference through OnBeforeLoad and then meet in LoadManaged. Pictures are cached by id, and
 * reading a new one notes the frame in lastPictureFrame_, on which LoadLater waits.
 */
#include "scenekit/assets/tessel_asset_loader.h"

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/prototypes/prototypes.h"
#include "engine/ui/graphics/icon_sheet.h"
#include "foundation/logging/logger.h"
#include "scenekit/assets/composed_image.h"

namespace grindle {

namespace {

constexpr std::string_view kIcons = "icons/";
constexpr std::string_view kAlphaSuffix = "Alpha";

// The first byte alone decides, so a text that begins with a space or a line break is not
// recognised.
bool IsText(const std::vector<uint8_t>& resource) {
    return !resource.empty() && (resource[0] == '{' || resource[0] == '/');
}

}  // namespace

void TesselAssetLoader::Inject(Container& scope) {
    scope.Get(resources_, prototypes_);
    scope.Find(icons_);
}

LoadedAsset TesselAssetLoader::Load(const ScenoAsset* asset) {
    if (!asset) return {};
    OnBeforeLoad.Dispatch(*this, *asset);
    return LoadManaged(asset->id);
}

TaskletPtr TesselAssetLoader::LoadAsync(const ScenoAsset* asset, Callback callback) {
    if (!asset) {
        if (callback) callback({});
        return nullptr;
    }
    OnBeforeLoad.Dispatch(*this, *asset);
    return StartRoutine(LoadLater(asset->id, std::move(callback)));
}

Routine TesselAssetLoader::LoadLater(std::string id, Callback callback) {
    // Waits one frame at least, then until a frame in which no picture has been read. Load is not
    // held back by this, but a picture it reads counts.
    do co_await NextFrame();
    while (lastPictureFrame_ == GetEngine().time.frame);
    const LoadedAsset asset = LoadManaged(id);
    if (callback) callback(asset);
}

LoadedAsset TesselAssetLoader::LoadManaged(const std::string& id) {
    if (icons_ && id.starts_with(kIcons)) {
        return {.sprite = icons_->Find(std::string_view(id).substr(kIcons.size()))};
    }
    try {
        auto resource = resources_->Read(std::string(Prototypes::kFolder) + id);
        if (!resource || resource->empty()) return {};
        if (IsText(*resource)) return {.prototype = prototypes_->Find(id)};
        if (VideoClip::IsOne(*resource)) {
            return {.video = std::make_shared<VideoClip>(std::move(*resource))};
        }
        // What was read above served only to tell the kind; LoadPicture reads the resource again
        // unless it is cached.
        return {.sprite = LoadPicture(id)};
    } catch (const std::exception& error) {
        Logger::Warn("Asset", id, error);
        return {};
    }
}

std::shared_ptr<const Sprite> TesselAssetLoader::LoadPicture(const std::string& id) {
    // Creates a null entry for a new id. If reading throws, it stays null and the next load tries
    // again.
    std::shared_ptr<const Sprite>& picture = pictures_[id];
    if (!picture) {
        lastPictureFrame_ = GetEngine().time.frame;
        const std::string key = std::string(Prototypes::kFolder) + id;
        const auto alpha = resources_->Read(key + std::string(kAlphaSuffix));
        Image image =
            ComposeImage(resources_->Read(key).value(), alpha ? *alpha : std::vector<uint8_t>());
        picture = std::make_shared<Sprite>(Sprite{std::make_shared<Texture>(std::move(image))});
    }
    return picture;
}

}  // namespace grindle
