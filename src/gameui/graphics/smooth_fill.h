#pragma once

#include <algorithm>
#include <cmath>

#include "engine/frame/engine.h"
#include "engine/ui/graphics/ui_image.h"

namespace grindle {

// Bars and cooldowns ease over small changes, and jump over large ones.
inline void SetSmoothFillAmount(UiImage& image, float amount, float smallBelow = 0.1f) {
    constexpr float kSpeed = 10;
    const float change = amount - image.FillAmount();
    const float part = std::min(1.0f, image.GetEngine().time.delta * kSpeed);
    image.SetFillAmount(std::abs(change) < smallBelow ? image.FillAmount() + change * part
                                                      : amount);
}

}  // namespace grindle
