#include "match/level_scope.h"

#include "config/gameplay/levels.h"
#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "engine/render/palette.h"
#include "engine/render/stage/stage_components.h"
#include "match/camera/follow_cam.h"
#include "match/controls/hero_controls.h"
#include "match/controls/touch_controls.h"
#include "match/hud/match_hud.h"
#include "match/runtime/frame_pace.h"
#include "match/runtime/level_runner.h"
#include "match/runtime/local_player.h"
#include "match/runtime/match_ending.h"
#include "match/runtime/world_sceno_hooks.h"
#include "match/views/arena_scenery.h"
#include "match/views/arena_view.h"
#include "match/views/sceno_object_pooling.h"
#include "match/views/view_content.h"
#include "match/views/world_view.h"
#include "simulation/core/game_world_utils.h"
#include "simulation/core/world.h"
#include "simulation/core/world_components_installer.h"
#include "simulation/core/world_setup.h"

namespace grindle {

LevelScope::LevelScope(Engine& engine, IMultiplayerMatchmaking& matchmaking, GameData& data,
                       ViewContent& content, const WorldPlayerTO& profile, SetupPtr setup)
    : engine_(engine),
      profile_(profile),
      setupTO_(std::move(setup)),
      setup_(std::make_unique<WorldSetup>(setupTO_.get(), &data.Cache())) {
    setup_->UserVarnel = profile.varnel;
    setup_->LogErrorHandler = [](const std::string& text) {
        Logger::ErrorCh(WorldSetup::CH, 6, text);
    };
    world_ = std::make_unique<GameWorld>(*setup_);
    world_->debugName = "Gameplay";
    WorldComponentsInstaller::AddComponentsTo(*world_);

    root_ = &engine.Create("WorldView");
    scope_ = std::make_shared<Container>(nullptr, root_);
    scope_->Install([&] {
        scope_->BindInstance(*world_);
        scope_->BindInstance(content);
        scope_->BindInstance(profile_);
        scope_->BindInstance(matchmaking);
        scope_->BindSingle<WorldScenoHooks>();
        scope_->BindSingle<LevelRunner>();
        scope_->BindComponent<LocalPlayer>();
        scope_->BindComponent<ScenoObjectPooling>();
        scope_->BindInstance(root_->Add<WorldView>());
        scope_->BindInstance(root_->Add<TouchControls>());
        scope_->BindInstance(root_->Add<MatchEnding>());
    });
    BuildScene();
    player_ = &scope_->Get<LocalPlayer>();
    runner_ = &scope_->Get<LevelRunner>();
}

void LevelScope::BuildScene() {
    if (const auto* layout = GameWorldUtils::GetLayout(setup_->Level.scene())) {
        SceneObject& arena = engine_.Create("arena", root_);
        arena.Add<MeshRenderer>().mesh = BuildArena(*layout);
        PlaceScenery(*layout, scope_->Get<ViewContent>(), arena);
    }
    SceneObject& sun = engine_.Create("sun", root_);
    sun.transform.SetRotation(FromEuler({53, 48, 0}));
    sun.Add<Light>();
    SceneObject& eye = engine_.Create("camera", root_);
    eye.Add<Camera>().background = palette::kNight;
    eye.Add<FollowCam>();
    root_->Add<FramePace>();
    root_->Add<HeroControls>();
    root_->Add<MatchHud>();
    scope_->Inject(*root_);
}

// Views refer to entities, so their memory goes before that of the world.
LevelScope::~LevelScope() {
    scope_ = nullptr;
    root_->DestroyNow();
    engine_.life.Free();
}

}  // namespace grindle
