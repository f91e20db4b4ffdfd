#pragma once

#include "engine/ui/graphics/ui_image.h"

namespace grindle {

class AbilityState;
struct GameFeatureConfig;

// How cooldowns are shown, on the buttons, on the HUD and around the hero alike.

// Whether there is anything to show: the weapon waits, or it is hot.
bool ShowsCooldown(const AbilityState& state);
// How full a display is: it fills up until the weapon is ready, unless a switch lets it run empty.
// Above 1 the weapon has overheated. One that was never used has no state yet, and is ready.
float CooldownFill(const AbilityState* state, const GameFeatureConfig& features);

// An image that fills up with a cooldown, in the colour that it was given.
class CooldownImage {
  public:
    explicit CooldownImage(UiImage& image) : image_(&image), colour_(image.GetColour()) {}

    UiImage& Image() const { return *image_; }
    // The image flashes while the weapon is overheated. One that has just appeared does not ease.
    void Show(const AbilityState& state, const GameFeatureConfig& features, int overHeatFlashFreq,
              bool wasShown) const;

  private:
    UiImage* image_;
    Colour colour_;
};

}  // namespace grindle
