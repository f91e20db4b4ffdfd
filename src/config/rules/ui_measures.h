#pragma once

#include <optional>
#include <string>

#include "config/root/settings.h"
#include "config/ui/common.h"
#include "config/ui/match.h"
#include "config/ui/menu.h"

namespace grindle {

// A section of the screens' configuration, or one with all defaults where it is missing: screens
// then show less, but they show. Nothing writes that one back.
template <class T>
const T& OrDefault(const Box<T>& section) {
    static const T defaults;
    return section ? *section : defaults;
}

// How far a finger moves, in pixels, before it drags.
int GetPixelDragThreshold(const UICommonConfig& config, float dpi);

// The parts that a health bar is drawn in; none when the bar is to stay as it is.
std::optional<int> GetHealthBarDivisions(const UIOverlayConfig& config, float maxHealth);

// The size of the cells in which combat texts keep clear of each other.
float GetCombatTextCellSize(const UIOverlayConfig& config);

int GetDamageFontSize(const UICombatFeedback& config, float damage);

}  // namespace grindle
