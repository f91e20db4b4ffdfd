#pragma once

#include <span>
#include <string_view>

#include "app/signals/goto_tab_signal.h"
#include "menus/main/main_menu.h"

namespace grindle {

struct GameConfig;
struct ScenoAsset;

// Where a tab, a link or a macro leads: a screen of the menu, or a dialog before it. A new place is
// a value of MenuPlace and a row here; with a tab of its own it is a button of MainMenu, too.
struct MenuPlaceRow {
    enum class Kind { Screen, Dialog };

    MenuPlace place;
    std::string_view name;  // in macros; none may lead to a place without one
    const ScenoAsset* (*shown)(const GameConfig& config);
    ButtonSymbol* MainMenu::*button = nullptr;  // lit while one is there; the first row is its own
    MenuBackground background = MenuBackground::Alt;
    Kind kind = Kind::Screen;
};

std::span<const MenuPlaceRow> AllMenuPlaces();
const MenuPlaceRow& FindMenuPlace(MenuPlace place);

}  // namespace grindle
