/*
 * Turns configured measures into the sizes that the interface draws with, falling back to a usable
 * value where the configuration gives none.
 */
#include "config/rules/ui_measures.h"

#include <algorithm>
#include <cmath>

namespace grindle {

int GetPixelDragThreshold(const UICommonConfig& config, float dpi) {
    // Single precision makes 0.05 inches at 320 dpi 16 pixels, and not 17.
    const float inches = std::max(0.05f, config.pixelDragThreshold);
    // Below 7 pixels the threshold does not go: 0.05 inches at 96 dpi would be 5.
    return std::max(7, static_cast<int>(std::ceil(inches * dpi)));
}

std::optional<int> GetHealthBarDivisions(const UIOverlayConfig& config, float maxHealth) {
    if (config.healthBarHealthPerDivision <= 0) return std::nullopt;
    const float parts = maxHealth / static_cast<float>(config.healthBarHealthPerDivision);
    // A started division counts as a whole one: 1000 health at 300 each gives 4. There is at least
    // 1.
    return 1 + static_cast<int>(std::ceil(std::max(0.0f, parts - 1)));
}

float GetCombatTextCellSize(const UIOverlayConfig& config) {
    const float size = config.combatTextAccuracySize;
    return size > 0 ? size : UIOverlayConfig().combatTextAccuracySize;
}

int GetDamageFontSize(const UICombatFeedback& config, float damage) {
    const float range = config.damageValueMax - config.damageValueMin;
    if (!(range > 0)) return config.damageFontSizeMin;
    const float above = std::clamp(std::abs(damage) - config.damageValueMin, 0.0f, range);
    const int larger = config.damageFontSizeMax - config.damageFontSizeMin;
    // With values from 100 to 500 and sizes from 20 to 40, a damage of 200 gives 20 + 5 = 25. The
    // sign of the damage plays no part.
    return config.damageFontSizeMin + static_cast<int>(above / range * static_cast<float>(larger));
}

}  // namespace grindle
