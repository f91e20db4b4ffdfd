/*
 * Turns a WorldSetup into a running match when its object is enabled. The simulated world comes
 * first, then a scope that binds the world and the services around it, then the arena, camera and
 * components that are injected from that scope. scope_ also tells whether the match was built: it
 * stops a second start and lets OnDestroy skip the cleanup after a failed one. Player and Runner
 * may be used only once it is set.
 */
#include "match/level_scene.h"

#include "app/features/game_features.h"
#include "app/scopes/scopes.h"
#include "app/signals/screen_changed_signal.h"
#include "config/gameplay/levels.h"
#include "engine/frame/engine.h"
#include "engine/prototypes/prototypes.h"
#include "engine/render/stage/camera.h"
#include "gameui/root/root_ui.h"
#include "match/controls/hero_actions.h"
#include "match/controls/hero_controls.h"
#include "match/controls/match_keys.h"
#include "match/ending/world_end_state.h"
#include "match/hud/emotes/emote_selection_item.h"
#include "match/runtime/frame_pace.h"
#include "match/runtime/level_runner.h"
#include "match/runtime/match_commands.h"
#include "match/runtime/match_signals.h"
#include "match/runtime/next_match_handler.h"
#include "match/runtime/world_sceno_analytics.h"
#include "match/runtime/world_sceno_runner.h"
#include "match/runtime/world_sceno_user_rewarder.h"
#include "net/match/contract/multiplayer_matchmaking.h"
#include "net/match/matchmaking/match_player.h"
#include "simulation/core/game_world_utils.h"
#include "simulation/core/world.h"
#include "simulation/core/world_components_installer.h"
#include "simulation/core/world_log.h"
#include "simulation/core/world_setup.h"
#include "worldview/arena/arena.h"
#include "worldview/camera/follow_cam.h"
#include "worldview/overlays/health_bar_overlay_factory.h"
#include "worldview/overlays/overlays_installer.h"
#include "worldview/replay/instant_replay_manager.h"
#include "worldview/script/world_sceno_triggers_view.h"
#include "worldview/views/world_signals.h"
#include "worldview/voices/crowd_sounds_manager.h"
#include "worldview/voices/halfway_calls.h"
#include "worldview/voices/in_game_conversations_controller.h"
#include "worldview/world_installer.h"

namespace grindle {

// A match is built only once, and here: everything below has to find its services from its first
// moment on. Half a match would only do harm.
void LevelScene::OnEnable() {
    if (scope_) return;
    try {
        Start();
    } catch (...) {
        // The object goes at once, and the exception still reaches whoever enabled it.
        Object().DestroyNow();
        throw;
    }
}

void LevelScene::Start() {
    // InstallBindings reads world_ and profile_, so the world has to exist before the scope opens.
    MakeWorld(*scopes_->Session());
    // scope_ is assigned only after OpenScene returns. InstallBindings must therefore work with
    // the container it is given and not with scope_.
    scope_ =
        scopes_->OpenScene(Object(), [this](Container& scope) { InstallBindings(scope); }).get();
    BuildScene();
}

void LevelScene::MakeWorld(Container& session) {
    profile_ = session.Get<IMatchPlayer>().CreateWorldPlayerTO(setup_->SetupTO.arena());
    // The setup is completed before GameWorld is constructed from it.
    setup_->UserVarnel = profile_.varnel;
    LogWorld(*setup_);
    // The world is built on a reference to the setup. The deleter keeps a share of it, so the
    // setup outlives the world even when others hold the world longer than this scene.
    world_ = {new GameWorld(*setup_), [setup = setup_](const GameWorld* world) { delete world; }};
    world_->debugName = "Gameplay";
    WorldComponentsInstaller::AddComponentsTo(*world_);
}

void LevelScene::InstallBindings(Container& scope) {
    InstallWorld(scope, *world_);
    scope.BindInstance(profile_);
    scope.BindSingle<LevelRunner>();
    scope.BindSingle<WorldScenoUserRewarder>().Eager();
    scope.BindSingle<TemporaryScoreSignal>();
    scope.BindSingle<TemporaryScoreResetSignal>();
    scope.BindSingle<FlagPointScoredSignal>();
    scope.BindSingle<UserTriedWeaponOnCooldown>();
    scope.BindSingle<DetectedLatencyIssue>();
    scope.BindSingle<HudTutorialPointerSignal>();
    scope.BindSingle<IngameConversationSignal>();
    scope.BindSingle<UserInstantReplayStarted>();
    scope.BindSingle<EmoteCooldown>();
    scope.BindComponent<HalfwayCalls>();
    scope.BindComponent<InGameConversationsController>().Eager();
    scope.BindComponent<CrowdSoundsManager>().Eager();
    scope.BindComponent<WorldScenoTriggersView>().Eager();
    InstallOverlays(scope);
    BindCommand<SendEmoteSignal, SendEmoteCommand>(scope);
    BindCommand<ExitLevelConfirmationSignal, ExitLevelConfirmationCommand>(scope);
    // Instant replay needs both the consent of the setup and the feature switch; otherwise no
    // manager is bound, and users of it have to cope with that.
    if (setup_->CanHaveInstantReplay() && scope.Get<GameFeatures>().Instance.Game_DeathReplay) {
        scope.BindInstance(Object().Add<InstantReplayManager>());
    }
    // These three are components of the match's own object, so they are added to it first and
    // bound as ready instances.
    scope.BindInstance(Object().Add<WorldScenoRunner>());
    scope.BindInstance(Object().Add<HeroActions>());
    scope.BindInstance(Object().Add<HeroControls>());
}

void LevelScene::BuildScene() {
    SceneObject& root = Object();
    Engine& engine = GetEngine();
    BuildArena(*world_, scope_->Get<Prototypes>(), root);
    SceneObject& eye = engine.Create("camera", &root);
    LookFromAbove(eye.Add<Camera>());
    eye.Add<FollowCam>();
    root.Add<FramePace>();
    root.Add<WorldEndState>();
    root.Add<MatchKeys>();
    root.Add<WorldScenoAnalytics>();
    scope_->Get<HealthBarOverlayFactory>().PrePool();
    // Runs after the arena, the camera and the components are in place. A component added to the
    // root further down would not be covered by this call.
    scope_->Inject(root);
    auto* nextMatch = scope_->Find<NextMatchHandler>();
    // The handler is optional, and a match played from a recording is not announced to it.
    if (nextMatch && !setup_->HasRecording()) {
        nextMatch->StartedNewLevel(scope_->Get<IMultiplayerMatchmaking>().FrameSync(), world_);
    }
    // The result is dropped on purpose: LevelRunner is bound without Eager, and here it is asked
    // for once the scene stands and is injected.
    scope_->Get<LevelRunner>();
    // Comes last, so listeners that hear of the new screen find the match built.
    scope_->Get<ScreenChangedSignal>().Dispatch({setup_->Level.id});
}

WorldScenoRunner& LevelScene::Player() {
    return scope_->Get<WorldScenoRunner>();
}
LevelRunner& LevelScene::Runner() {
    return scope_->Get<LevelRunner>();
}

// What hangs on the screen refers to the match, so its memory goes first.
void LevelScene::OnDestroy() {
    // Without a scope the start failed before the scene was built, and there are no services to
    // ask.
    if (!scope_) return;
    scope_->Get<GameRootUI>().RemoveLayerElements(true);
    // Removing the elements is not enough here: the doomed objects are destroyed now, while the
    // scope and the world they refer to are still held by this scene.
    GetEngine().life.DestroyDoomed();
}

}  // namespace grindle
