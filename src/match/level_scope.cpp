#include "match/level_scope.h"

#include "app/app_installer.h"
#include "app/config/game_config_handle.h"
#include "app/scopes/scopes.h"
#include "config/gameplay/levels.h"
#include "config/root/game_config.h"
#include "config/rules/ui_measures.h"
#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "engine/render/palette.h"
#include "engine/render/stage/camera.h"
#include "engine/render/stage/light.h"
#include "engine/render/stage/mesh_drawable.h"
#include "gameui/gameui_installer.h"
#include "gameui/root/root_ui.h"
#include "match/camera/follow_cam.h"
#include "match/controls/hero_actions.h"
#include "match/controls/hero_controls.h"
#include "match/ending/world_end_state.h"
#include "match/hud/overlays/overlays_installer.h"
#include "match/runtime/frame_pace.h"
#include "match/runtime/level_runner.h"
#include "match/runtime/match_commands.h"
#include "match/runtime/match_signals.h"
#include "match/runtime/world_sceno_hooks.h"
#include "match/runtime/world_sceno_runner.h"
#include "match/views/arena_scenery.h"
#include "match/views/arena_view.h"
#include "match/views/world_view.h"
#include "net/match/matchmaking/match_player.h"
#include "simulation/core/game_world_utils.h"
#include "simulation/core/world.h"
#include "simulation/core/world_components_installer.h"
#include "simulation/core/world_setup.h"

namespace grindle {

namespace {

WorldSpaceUI* MakeWorldSpaceUI(Container& scope) {
    const auto& looks =
        OrDefault(OrDefault(scope.Get<GameWorld>().Setup.Config.uiInGame).worldspace);
    const ScenoAsset* prototype = looks.worldspaceUI();
    if (prototype) {
        return scope.Get<GameAssetLoader>().LoadAndInstantiate<WorldSpaceUI>(prototype,
                                                                             scope.Object());
    }
    return &scope.CreateObject("WorldSpaceUI").Add<WorldSpaceUI>();
}

}  // namespace

LevelScope::LevelScope(Scopes& scopes, SetupPtr setup)
    : engine_(scopes.Session()->Get<Engine>()), setupTO_(std::move(setup)) {
    Container& session = *scopes.Session();
    setup_ = std::make_unique<WorldSetup>(setupTO_.get(), &session.Get<GameConfigHandle>().Cache());
    profile_ = session.Get<IMatchPlayer>().CreateWorldPlayerTO(setupTO_->arena());
    setup_->UserVarnel = profile_.varnel;
    setup_->LogErrorHandler = [](const std::string& text) {
        Logger::ErrorCh(WorldSetup::CH, 6, text);
    };
    world_ = std::make_unique<GameWorld>(*setup_);
    world_->debugName = "Gameplay";
    WorldComponentsInstaller::AddComponentsTo(*world_);

    root_ = &engine_.Create("WorldView");
    scope_ = scopes.OpenScene(*root_, [this](Container& scope) { InstallBindings(scope); }).get();
    BuildScene();
}

void LevelScope::InstallBindings(Container& scope) {
    InstallScope(scope);
    InstallScopeUi(scope);
    scope.BindInstance(*world_);
    scope.BindInstance(profile_);
    scope.BindSingle<WorldScenoHooks>();
    scope.BindSingle<LevelRunner>();
    scope.BindInstance(root_->Add<WorldView>());
    scope.BindInstance(root_->Add<WorldScenoRunner>());
    scope.BindSingle<WorldSpaceUI>([](Container& owner) { return MakeWorldSpaceUI(owner); });
    scope.BindSingle<TemporaryScoreSignal>();
    scope.BindSingle<TemporaryScoreResetSignal>();
    scope.BindSingle<UserTriedWeaponOnCooldown>();
    scope.BindSingle<DetectedLatencyIssue>();
    scope.BindSingle<HudTutorialPointerSignal>();
    InstallOverlays(scope);
    BindCommand<SendEmoteSignal, SendEmoteCommand>(scope);
    BindCommand<ExitLevelConfirmationSignal, ExitLevelConfirmationCommand>(scope);
    scope.BindInstance(root_->Add<HeroActions>());
    scope.BindInstance(root_->Add<HeroControls>());
}

void LevelScope::BuildScene() {
    if (const auto* layout = GameWorldUtils::GetLayout(setup_->Level.scene())) {
        SceneObject& arena = engine_.Create("arena", root_);
        arena.Add<MeshRenderer>().mesh = BuildArena(*layout);
        PlaceScenery(*layout, scope_->Get<Prototypes>(), arena);
    }
    SceneObject& sun = engine_.Create("sun", root_);
    sun.transform.SetRotation(FromEuler({53, 48, 0}));
    sun.Add<Light>();
    SceneObject& eye = engine_.Create("camera", root_);
    eye.Add<Camera>().background = palette::kNight;
    eye.Add<FollowCam>();
    root_->Add<FramePace>();
    root_->Add<WorldEndState>();
    scope_->Inject(*root_);
    scope_->Get<LevelRunner>();
}

WorldScenoRunner& LevelScope::Player() {
    return scope_->Get<WorldScenoRunner>();
}
LevelRunner& LevelScope::Runner() {
    return scope_->Get<LevelRunner>();
}

// Views refer to entities, so their memory goes before that of the world.
LevelScope::~LevelScope() {
    scope_->Get<GameRootUI>().RemoveLayerElements(true);
    engine_.life.DestroyDoomed();
    root_->DestroyNow();
    engine_.life.Free();
}

}  // namespace grindle
