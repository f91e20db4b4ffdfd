/*
 * Holds the one table that ties each place to its macro name, its asset, its button and its
 * background. The asset is given as a function of the config, so it is looked up only when a
 * caller asks for it. A check at compile time lets the search by place do without a case for no
 * match.
 */
#include "menus/main/menu_places.h"

#include <algorithm>

#include "config/rules/ui_measures.h"

namespace grindle {
namespace {

using Config = const GameConfig&;

// Heroes has to stay ahead of Hero: they share a button, and the first row with a button owns it.
constexpr MenuPlaceRow kPlaces[] = {
    {MenuPlace::Shop, "shop", [](Config config) { return MenuDialogsOf(config).shopDialog(); },
     &MainMenu::shopButton},
    {MenuPlace::Social, "social", [](Config config) { return MainMenuOf(config).screenSocial(); },
     &MainMenu::socialButton},
    {MenuPlace::Heroes, "heroes", [](Config config) { return MainMenuOf(config).screenHeroes(); },
     &MainMenu::heroesButton},
    {MenuPlace::Hero, "", [](Config config) { return MenuDialogsOf(config).heroDialog(); },
     &MainMenu::heroesButton, MenuBackground::SpawnRoom},
    {MenuPlace::Leaderboard, "leaderboard",
     [](Config config) { return MainMenuOf(config).screenLeaderboards(); }},
    {MenuPlace::Arenas, "arenas", [](Config config) { return MainMenuOf(config).screenArenas(); },
     &MainMenu::arenasButton, MenuBackground::Main},
    {MenuPlace::News, "", [](Config config) { return MainMenuOf(config).screenNewsFeed(); },
     &MainMenu::newsButton},
    {MenuPlace::Profile, "profile",
     [](Config config) { return MenuDialogsOf(config).profileDialog(); }, &MainMenu::profileButton,
     MenuBackground::Alt, MenuPlaceRow::Kind::Dialog},
    {MenuPlace::Divisions, "",
     [](Config config) { return MenuDialogsOf(config).divisionsDialog(); }, nullptr,
     MenuBackground::Alt, MenuPlaceRow::Kind::Dialog},
    {MenuPlace::None, "", [](Config) -> const ScenoAsset* { return nullptr; }},
};

consteval bool HasEachPlace() {
    for (int place = 0; place <= static_cast<int>(MenuPlace::None); ++place) {
        // A count of 0 is a forgotten row and 2 is a doubled one; either stops the build.
        if (std::ranges::count(kPlaces, MenuPlace{place}, &MenuPlaceRow::place) != 1) return false;
    }
    return true;
}
static_assert(HasEachPlace(), "Each value of MenuPlace has a row here, and None is the last one.");

}  // namespace

std::span<const MenuPlaceRow> AllMenuPlaces() {
    return kPlaces;
}

// Dereferences the result without comparing it to the end, which HasEachPlace allows for every
// value up to None.
const MenuPlaceRow& FindMenuPlace(MenuPlace place) {
    return *std::ranges::find(kPlaces, place, &MenuPlaceRow::place);
}

}  // namespace grindle
