/*
 * Fills a container with what is needed to show one world. InstallWorld begins with the general
 * bindings of a scope and its UI, then adds the given world, its view and the overlays.
 * MakeWorldSpaceUI is handed over as a factory and takes configuration and loader from the scope
 * it is given.
 */
#include "worldview/world_installer.h"

#include "app/app_installer.h"
#include "config/root/game_config.h"
#include "config/rules/ui_measures.h"
#include "engine/container/container.h"
#include "gameui/gameui_installer.h"
#include "gameui/root/root_ui.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "worldview/overlays/health_bar_overlay_factory.h"
#include "worldview/views/level_prototype_factory.h"
#include "worldview/views/world_sceno_hooks.h"
#include "worldview/views/world_view.h"

namespace grindle {
namespace {

WorldSpaceUI* MakeWorldSpaceUI(Container& scope) {
    const auto& looks = WorldspaceUiOf(scope.Get<GameWorld>().Setup.Config);
    const ScenoAsset* prototype = looks.worldspaceUI();
    // A prototype is optional: without one, a bare WorldSpaceUI on a new object takes its place.
    if (prototype) {
        return scope.Get<GameAssetLoader>().LoadAndInstantiate<WorldSpaceUI>(prototype,
                                                                             scope.Object());
    }
    return &scope.CreateObject("WorldSpaceUI").Add<WorldSpaceUI>();
}

}  // namespace

void InstallWorld(Container& scope, GameWorld& world) {
    InstallScope(scope);
    InstallScopeUi(scope);
    scope.BindInstance(world);
    scope.BindSingle<WorldScenoHooks>();
    scope.BindInstance(scope.Object()->Add<WorldView>());
    scope.BindSingle<WorldSpaceUI>(&MakeWorldSpaceUI);
    scope.BindSingle<HealthBarOverlayFactory>().Eager();
    scope.BindSingle<LevelPrototypeFactory>().Eager();
}

}  // namespace grindle
