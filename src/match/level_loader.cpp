/*
 * Registers the level scene with the engine and hands a prepared setup over to it. Load parks the
 * setup in next_, and Build, run by the engine, moves it into the new LevelScene.
 */
#include "match/level_loader.h"

#include "app/config/game_config_handle.h"
#include "app/scopes/scopes.h"
#include "engine/frame/engine.h"
#include "match/level_scene.h"
#include "simulation/core/world_setup.h"

namespace grindle {
namespace {
constexpr const char* kScene = "Level";
}

void LevelLoader::Inject(Container& app) {
    app.Get(engine_, scopes_, gameConfig_);
}

void LevelLoader::OnInjected() {
    engine_->scenes.Add(kScene, [this] { return Build(); });
}

std::shared_ptr<WorldSetup> LevelLoader::Prepare(const SetupPtr& record) const {
    // WorldSetup gets only a raw pointer to the record. The deleter holds the shared one, so the
    // record lives as long as the setup.
    return {new WorldSetup(record.get(), &gameConfig_->Cache()),
            [record](const WorldSetup* setup) { delete setup; }};
}

std::shared_ptr<const SceneLoad> LevelLoader::Load(std::shared_ptr<WorldSetup> setup) {
    // Has to be set before the scene is asked for, since Build takes it from here and leaves next_
    // empty.
    next_ = std::move(setup);
    return engine_->scenes.Load(kScene);
}

std::unique_ptr<SceneObject> LevelLoader::Build() {
    auto scene = std::make_unique<SceneObject>(kScene);
    auto* root = new SceneObject("WorldView");
    root->SetParent(scene.get());
    auto& level = root->Add<LevelScene>();
    level.scopes_ = scopes_;
    level.setup_ = std::move(next_);
    return scene;
}

}  // namespace grindle
