/*
 * Builds the main menu as a scene, opens a scope of services for it and puts the menu on the HUD.
 * MenuLoader registers a recipe for the scene in OnInjected, which has to run before Load can ask
 * for it by name. When the scene's MenuScene is enabled, it opens the scope, binds the signals and
 * the yard, and then shows the menu. When it is destroyed, it removes the screens first.
 */
#include "menus/menu_loader.h"

#include "app/app_installer.h"
#include "app/scopes/scopes.h"
#include "app/signals/goto_tab_signal.h"
#include "config/root/game_config.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"
#include "engine/frame/engine.h"
#include "engine/prototypes/prototypes.h"
#include "gameui/gameui_installer.h"
#include "gameui/heroes/hero_detail_signals.h"
#include "gameui/root/root_ui.h"
#include "menus/heroes/screen_hero_population_data.h"
#include "menus/main/menu_yard.h"
#include "menus/shop/screen_shop.h"
#include "menus/start/game_starting_utils.h"

namespace grindle {
namespace {
constexpr const char* kScene = "MainMenu";
}

void MenuLoader::Inject(Container& app) {
    app.Get(engine_, scopes_);
}

void MenuLoader::OnInjected() {
    // The recipe captures this and reads scopes_ when a scene is made, so the loader has to
    // outlive its registration.
    engine_->scenes.Add(kScene, [this] {
        auto scene = std::make_unique<SceneObject>(kScene);
        auto* menu = new SceneObject("Menu");
        menu->SetParent(scene.get());
        // OnEnable uses scopes_ without a check, so it has to be set before the component is
        // enabled.
        menu->Add<MenuScene>().scopes_ = scopes_;
        return scene;
    });
}

std::shared_ptr<const SceneLoad> MenuLoader::Load() {
    return engine_->scenes.Load(kScene);
}

// The menu is made only once, and here: everything below has to find its services from its first
// moment on.
void MenuScene::OnEnable() {
    // Being enabled again must not open a second scope or add the menu to the HUD twice.
    if (scope_) return;
    scope_ = scopes_
                 ->OpenScene(Object(),
                             [this](Container& scope) {
                                 InstallScope(scope);
                                 InstallScopeUi(scope);
                                 scope.BindSingle<GameStartingUtils>();
                                 scope.BindSingle<GotoTabSignal>();
                                 scope.BindSingle<ScreenHeroPopulationData>();
                                 scope.BindSingle<ScreenHeroesDetailShowSignal>();
                                 scope.BindSingle<ScreenHeroesDetailPopulateSignal>();
                                 scope.BindSingle<ScreenHeroGearDetailPopulateSignal>();
                                 scope.BindSingle<GearSkinChangedSignal>();
                                 scope.BindSingle<ShopDialogRefreshSignal>();
                                 // The yard comes from a factory, as it has to be instantiated
                                 // from a prototype and cannot simply be constructed.
                                 scope.BindSingle<MenuYard>(
                                     [this](Container& menu) { return MakeYard(menu); });
                             })
                 .get();
    // Comes after the assignment, because ShowMenu reads its config and the root of the UI from
    // scope_.
    ShowMenu();
}

MenuYard* MenuScene::MakeYard(Container& scope) {
    const SceneObject* yard = scope.Get<Prototypes>().Find("menu/yard");
    // A missing prototype stops here with its name, before anything is instantiated from null.
    if (!yard) throw Error("There is no prototype menu/yard.");
    return scope.Get<GameAssetLoader>().InstantiateInjected(yard, &Object())->Get<MenuYard>();
}

void MenuScene::ShowMenu() {
    const auto& screens = OrDefault(scope_->Get<GameConfigHandle>().Data().uiFrontEnd);
    const auto& menu = OrDefault(screens.mainMenu);
    RootUI& ui = scope_->Get<RootUI>();
    ui.AddPrototypeToHudFromAsset(menu.mainMenu());
    // The yard behind the menu brings a light of its own.
    if (menu.mainMenuLightmapCanister()) {
        ui.AddPrototypeToHudFromAsset(menu.mainMenuLightmapCanister());
    }
}

// The screens go before this scene, as they need its services.
void MenuScene::OnDestroy() {
    // Without a scope the menu was never shown, and there is nothing to remove.
    if (!scope_) return;
    scope_->Get<GameRootUI>().RemoveLayerElements(true);
    // Has to follow the removal, so that it also covers the elements just removed.
    GetEngine().life.DestroyDoomed();
}

}  // namespace grindle
