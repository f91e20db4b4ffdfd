/*
 * Turns the display progress of an ability into the fill and colour of one image: CooldownFill
 * gives the amount, which Show applies.
 */
#include "match/hud/abilities/cooldown_display.h"

#include <cmath>

#include "app/features/game_features.h"
#include "gameui/utils/pictures.h"
#include "simulation/combat/ability_state.h"

namespace grindle {

bool ShowsCooldown(const AbilityState& state) {
    const FixedNumber progress = state.DisplayProgress();
    // With heat-up and no charging, a progress of 1 is what shows nothing; otherwise it is 0.
    return state.HasHeatUp() && !state.IsCharging() ? progress < 1 : progress > 0;
}

float CooldownFill(const AbilityState* state, const GameFeatureConfig& features) {
    const float progress = state ? state->DisplayProgress().FloatValue() : 0;
    return features.UI_CooldownRingFillsUp ? 1 - progress : progress;
}

void CooldownImage::Show(const AbilityState& state, const GameFeatureConfig& features,
                         int overHeatFlashFreq, bool wasShown) const {
    constexpr float kSmallChange = 0.2f;
    const float fill = CooldownFill(&state, features);
    if (wasShown) {
        SetSmoothFillAmount(*image_, fill, kSmallChange);
    } else {
        image_->SetFillAmount(fill);
    }
    if (!state.HasHeatUp() || fill <= 1) return image_->SetColour(colour_);
    // The fill itself drives the flashing: at a frequency of 30, a fill of 1.1 rounds to 33, odd
    // and so clear, while 1.2 gives 36 and red.
    const bool isClear = std::lrint(fill * static_cast<float>(overHeatFlashFreq)) % 2 != 0;
    image_->SetColour(isClear ? Colour(0, 0, 0, 0) : Colour(1, 0, 0));
}

}  // namespace grindle
