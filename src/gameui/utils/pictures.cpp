#include "gameui/utils/pictures.h"

#include <algorithm>
#include <cmath>

#include "app/assets/game_asset_loader.h"
#include "engine/frame/engine.h"

namespace grindle {

// The picture that was wanted last stays, as they come in the order in which they were wanted.
void ShowPicture(const GameAssetLoader& assets, UiImage* image, const ScenoAsset* picture) {
    if (!image) return;
    assets.LoadAsync(picture, [image = Weak(image)](const LoadedAsset& loaded) {
        if (!image) return;
        image->SetSprite(loaded.sprite);
        image->Object().SetActive(loaded.sprite != nullptr);
    });
}

void SetSmoothFillAmount(UiImage& fillImage, float newProgress, float smallBelow) {
    constexpr float kSpeed = 10;
    const float change = newProgress - fillImage.FillAmount();
    const float part = std::min(1.0f, fillImage.GetEngine().time.delta * kSpeed);
    fillImage.SetFillAmount(std::abs(change) < smallBelow ? fillImage.FillAmount() + change * part
                                                          : newProgress);
}

}  // namespace grindle
