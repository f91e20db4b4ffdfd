#include "menus/menu_loader.h"

#include "app/app_installer.h"
#include "app/scopes/scopes.h"
#include "app/signals/goto_tab_signal.h"
#include "config/root/game_config.h"
#include "config/rules/ui_measures.h"
#include "engine/frame/engine.h"
#include "engine/render/palette.h"
#include "engine/render/stage/camera.h"
#include "gameui/gameui_installer.h"
#include "gameui/root/root_ui.h"
#include "menus/heroes/screen_hero_population_data.h"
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
    engine_->scenes.Add(kScene, [this] {
        auto scene = std::make_unique<SceneObject>(kScene);
        auto* menu = new SceneObject("Menu");
        menu->SetParent(scene.get());
        menu->Add<MenuScene>().scopes_ = scopes_;
        return scene;
    });
}

std::shared_ptr<const SceneLoad> MenuLoader::Load() {
    return engine_->scenes.Load(kScene);
}

// Once: everything below has to find its services from its first moment on.
void MenuScene::OnEnable() {
    if (scope_) return;
    scope_ = scopes_
                 ->OpenScene(Object(),
                             [](Container& scope) {
                                 InstallScope(scope);
                                 InstallScopeUi(scope);
                                 scope.BindSingle<GameStartingUtils>();
                                 scope.BindSingle<GotoTabSignal>();
                                 scope.BindSingle<ScreenHeroPopulationData>();
                                 scope.BindSingle<ShopDialogRefreshSignal>();
                             })
                 .get();
    GetEngine().Create("camera", &Object()).Add<Camera>().background = palette::kNight;
    ShowMenu();
}

void MenuScene::ShowMenu() {
    const auto& screens = OrDefault(scope_->Get<GameConfigHandle>().Data().uiFrontEnd);
    scope_->Get<RootUI>().AddPrototypeToHudFromAsset(OrDefault(screens.mainMenu).mainMenu());
}

// What hangs on the screen needs the services of this scene.
void MenuScene::OnDestroy() {
    if (!scope_) return;
    scope_->Get<GameRootUI>().RemoveLayerElements(true);
    GetEngine().life.DestroyDoomed();
}

}  // namespace grindle
