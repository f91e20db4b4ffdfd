#pragma once

#include <algorithm>
#include <vector>

#include "engine/ui/ui_rect.h"
#include "main/support/played_game.h"
#include "match/controls/buttons_control_ui.h"

namespace grindle {

// The middle of the button that thumbs see for that weapon.
inline glm::vec2 MiddleOfButton(const ButtonsControlUI& panel, WeaponTypeAssignment weapon) {
    const auto& buttons = panel.Buttons();
    const auto button = std::ranges::find(buttons, weapon, &ButtonControlItem::PrimaryWeapon);
    if (button == buttons.end()) throw Error("The hero has no such weapon.");
    std::vector<UiRect*> parts;
    (*button)->Object().FindAll(parts);
    const auto seen = std::ranges::find_if(
        parts, [](const UiRect* part) { return part->Object().name == "alwaysVisibleArea"; });
    if (seen == parts.end()) throw Error("The weapon's button is not seen.");
    return PlayedGame::MiddleOf(**seen);
}

}  // namespace grindle
