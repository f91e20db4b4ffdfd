#pragma once

#include "engine/ui/graphics/ui_image.h"

namespace grindle {

class GameAssetLoader;
struct ScenoAsset;

// Shows a picture once it is read, which may take some frames. Without one the image is hidden.
void ShowPicture(const GameAssetLoader& assets, UiImage* image, const ScenoAsset* picture);

// Bars and cooldowns ease over small changes, and jump over large ones.
void SetSmoothFillAmount(UiImage& fillImage, float newProgress, float smallBelow = 0.1f);

}  // namespace grindle
