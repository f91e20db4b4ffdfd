/*
 * Loads the whole menu, hides its main screen and puts single parts for heroes into the HUD layer.
 * OpenMenu does the first half and returns the container of the scene; Add creates a prototype
 * with that container, so that the part finds the services of the menu. Each row then fills its
 * part, by data set beforehand, by signals or by direct calls.
 */
#include <ranges>

#include "config/meta/gear_levels.h"
#include "config/root/game_config.h"
#include "engine/ui/layout/layout_group.h"
#include "gameui/gear/gear_panel.h"
#include "gameui/heroes/ultimate_panel.h"
#include "menus/arenas/screen_arenas_character_button.h"
#include "menus/heroes/hero_details.h"
#include "menus/heroes/main_heros_panel.h"
#include "menus/heroes/screen_hero_population_data.h"
#include "menus/heroes/screen_heroes_weapons.h"
#include "menus/main/main_menu.h"
#include "menus/main/main_menu_breadcrumbs.h"
#include "menus/menu_loader.h"
#include "tour/tour.h"

// Parts that no screen of the menu has yet, with the services that they would have there.
namespace grindle {
namespace {

Container& OpenMenu(TourStage& stage, TourData data) {
    stage.SignIn(data);
    stage.program.scopes.App()->Get<MenuLoader>().Load();
    // The menu has to run before MainMenu can be found and hidden.
    stage.Run(0.5);
    stage.Ui().GameUi().Object().FindFirst<MainMenu>()->Object().SetActive(false);
    // Asked for after the load, so that it is the container of the menu and not of the scene
    // before it.
    return *stage.program.scopes.Scene();
}

// The prototype must exist and have a T on its root object, as both results are dereferenced. The
// object belongs to the parent; the caller gets a reference.
template <class T>
T& Add(TourStage& stage, Container& menu, std::string_view prototype, SceneObject* parent) {
    return *stage.engine.Instantiate(*stage.program.prototypes.Find(prototype), parent, &menu)
                .Get<T>();
}
template <class T>
T& Add(TourStage& stage, Container& menu, std::string_view prototype) {
    return Add<T>(stage, menu, prototype, &stage.Ui().GameUi().HudLayer());
}

const CharacterEntityTemplate& Hero(TourStage& stage, TourData data) {
    const auto& heroes = stage.program.config.Game.Cache().CharacterEntitiesSorted;
    return data == TourData::None ? *heroes.back() : *heroes.front();
}

void ShowWeapons(TourStage& stage, TourData data) {
    Container& menu = OpenMenu(stage, data);
    // Set before the screen is created, so that the hero is already there when the screen starts.
    menu.Get<ScreenHeroPopulationData>().Set(&Hero(stage, data));
    Add<ScreenHeroesWeapons>(stage, menu, "menu/hero_weapons");
}

void ShowHeroes(TourStage& stage, TourData data) {
    Container& menu = OpenMenu(stage, data);
    const auto& panel = Add<MainHerosPanel>(stage, menu, "menu/hero_choice");
    panel.Object().Get<MainMenuBreadcrumbs>()->UpdateCrumbs({"Home", "Heroes"});
}

void ShowGear(TourStage& stage, TourData data) {
    Container& menu = OpenMenu(stage, data);
    const CharacterEntityTemplate& hero = Hero(stage, data);
    const GearTemplate& gear = *hero.defaultGears()[0];
    const GameConfig& config = stage.program.config.Game.Data();
    const auto& panel = Add<HeroDetails>(stage, menu, "menu/gear_details");
    // A signal reaches those who listen at that moment, so the panel is created before these two
    // are dispatched. This is the reverse of the order in ShowWeapons.
    menu.Get<ScreenHeroesDetailPopulateSignal>().Dispatch({.Hero = &hero});
    menu.Get<ScreenHeroGearDetailPopulateSignal>().Dispatch(hero, gear, nullptr);
    panel.Object().FindFirst<UltimatePanel>()->Populate(hero, 1);
    const bool isOwned = data != TourData::None;
    panel.Object().FindFirst<GearPanel>()->Populate(gear, &*config.rarity.front(), nullptr, isOwned,
                                                    data == TourData::Most);
}

void ShowHeroesOfArena(TourStage& stage, TourData data) {
    Container& menu = OpenMenu(stage, data);
    SceneObject& row = stage.Show("ui/panel", &stage.Ui().GameUi().HudLayer());
    row.Get<UiRect>()->SetSizeDelta({560, 190});
    row.Add<RowGroup>().SetStyle(
        {.spacing = 16, .align = {0.5f, 0.5f}, .resizeWidth = false, .resizeHeight = false});
    bool isFirst = true;
    const auto& heroes = stage.program.config.Game.Cache().CharacterEntitiesSorted;
    // The first four are taken before the hidden ones are skipped. If one of the four is hidden,
    // the row has three buttons and no fifth hero moves up.
    for (const auto* hero : heroes | std::views::take(4)) {
        if (!GameConfigCache::IsCharacterVisible(hero, false)) continue;
        auto& button = Add<ScreenArenasCharacterButton>(stage, menu, "menu/hero_of_arena", &row);
        // With Most the flag is true for all buttons, otherwise for the first one that is shown.
        button.Populate(nullptr, *hero, data == TourData::Most || isFirst);
        // The exchange gives true once and false from then on, so one button is selected. It must
        // come after Populate, which still reads isFirst.
        button.SetSelected(std::exchange(isFirst, false));
    }
}

const TourArea kArea("hero_panels", {{"weapons", ShowWeapons, 2},
                                     {"heroes", ShowHeroes, 1},
                                     {"gear", ShowGear, 2},
                                     {"of_arena", ShowHeroesOfArena, 1}});

}  // namespace
}  // namespace grindle
