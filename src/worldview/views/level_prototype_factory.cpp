/*
 * Fills the pool with the level's prototypes on injection, then creates them when the world view
 * starts playing and releases them when it stops. The list of references is what ties the two
 * together.
 */
#include "worldview/views/level_prototype_factory.h"

#include <utility>

#include "app/config/config_extensions.h"
#include "app/pools/sceno_object_pooling.h"
#include "config/gameplay/levels.h"
#include "config/gameplay/visuals.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "worldview/views/world_view.h"

namespace grindle {
namespace {

const List<Box<ScenoAssetWithPosition>>& PrototypesOf(const GameWorld& world) {
    // Static, because the function returns a reference that has to outlive the call when the level
    // has no scene.
    static const List<Box<ScenoAssetWithPosition>> kNone;
    const LevelSceneTemplate* scene = world.Setup.Level.scene();
    return scene ? scene->levelPrototypes : kNone;
}

}  // namespace

void LevelPrototypeFactory::Inject(Container& scope) {
    scope.Get(world_, worldView_, pool_);
}

void LevelPrototypeFactory::OnInjected() {
    for (const auto& each : PrototypesOf(*world_)) pool_->PrePool(each->asset(), 1, 1);
    worldView_->PlayingChanged.Add(Bind<&LevelPrototypeFactory::OnPlayingChanged>(this));
}

void LevelPrototypeFactory::OnPlayingChanged(bool playing) {
    playing ? CreatePrototypes() : ClearPrototypes();
}

void LevelPrototypeFactory::CreatePrototypes() {
    // A second start without a stop between them would otherwise leave two copies of each thing.
    ClearPrototypes();
    for (const auto& each : PrototypesOf(*world_)) {
        PooledScenoObject* made = pool_->TryGet(pool_->Load(each->asset()), &worldView_->Object());
        if (!made) continue;
        if (each->position) {
            ConfigExtensions::ApplyToTransform(*each->position, made->Object().transform, true);
        }
        levelPrototypes_.emplace_back(made);
        // Comes after the placing, so the part already stands where it belongs when it looks at
        // the world.
        if (auto* part = made->Object().Get<IPostInjectUpdate>()) part->PostInjectUpdate();
    }
}

void LevelPrototypeFactory::ClearPrototypes() {
    // The list is emptied before the releases, and an object that is already gone is skipped.
    for (const PooledReference& each : std::exchange(levelPrototypes_, {})) {
        if (PooledScenoObject* object = each.Target()) object->Release();
    }
}

}  // namespace grindle
