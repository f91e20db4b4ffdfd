/*
 * Loads what a match may need before it is seen and spreads the work over several frames. It walks
 * the records reachable from the rules, the players' cards and the level, and sorts the assets it
 * meets into those to pool and those only to load. Each prototype then hands its meshes to a tiny
 * picture before the camera, so that they have been drawn once before play begins. The lists, the
 * set of drawn meshes and the picture are shared by these steps.
 */
#include "worldview/views/world_view_preloader.h"

#include <chrono>
#include <cmath>
#include <glm/gtc/matrix_transform.hpp>
#include <utility>

#include "app/pools/sceno_object_pooling.h"
#include "config/gameplay/abilities.h"
#include "config/gameplay/effects.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/gameplay/gear.h"
#include "config/gameplay/level_rules.h"
#include "config/gameplay/visuals.h"
#include "config/meta/cards.h"
#include "config/root/game_config.h"
#include "config/ui/match.h"
#include "engine/frame/engine.h"
#include "foundation/logging/logger.h"
#include "foundation/text/number_text.h"
#include "protostore/records/record_walk.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/level/nodes/world_nodes.h"
#include "simulation/players/world_players.h"

namespace grindle {
namespace {

// Counts assets, not meshes: after nine of them the routine lets a frame pass.
constexpr int kMostInAPicture = 9;

double Milliseconds() {
    const auto now = std::chrono::steady_clock::now().time_since_epoch();
    return std::chrono::duration<double, std::milli>(now).count();
}

}  // namespace

// Draws the meshes of the current batch five units before the eye, shrunk to a ten-thousandth: in
// view, but too small to notice. It only borrows the drawables, and PreloadTask empties the list
// after each batch.
class WorldViewPreloader::FirstPicture : public Drawable {
  public:
    std::vector<const MeshDrawable*> shown;

    void Draw(DrawList& list) override {
        constexpr float kTiny = 1e-4f;
        const View& view = list.GetView();
        const glm::mat4 pose = glm::scale(
            glm::translate(glm::mat4(1), view.Eye() + view.Forward() * 5.0f), glm::vec3(kTiny));
        for (const MeshDrawable* each : shown) list.Add(*each->mesh, *each->material, pose);
    }
};

void WorldViewPreloader::Inject(Container& scope) {
    scope.Get(world_, assets_, pool_);
}

// Where the walk through the records begins; what none of these leads to is not preloaded.
std::vector<const ProtoItem*> WorldViewPreloader::Roots() const {
    const WorldSetup& setup = world_->Setup;
    std::vector<const ProtoItem*> roots{&setup.Ruleset, &setup.Gameplay,
                                        setup.Config.uiInGame.Get()};
    const auto add = [&](const auto& records) {
        roots.insert(roots.end(), records.begin(), records.end());
    };
    add(world_->Players->FindAllCardChoices(false, false, 0));
    add(world_->EntitiesToPreload);
    add(world_->EffectsToPreload);
    for (const auto& node : world_->Nodes->AllNodes()) roots.push_back(&node->BaseTemplate);
    return roots;
}

// Effects and shots come and go all the time; of all others one is enough.
void WorldViewPreloader::Collect(const ProtoItem& record) {
    // The first type that fits decides. The fields read here may be null, which is harmless, since
    // PreloadTask drops null entries.
    if (const auto* asset = dynamic_cast<const ScenoAsset*>(&record)) {
        toLoad_.push_back(asset);
    } else if (const auto* vfx = dynamic_cast<const VfxGroup*>(&record)) {
        toPool_.push_back(vfx->vfx());
    } else if (const auto* output = dynamic_cast<const AbilityOutput*>(&record)) {
        toPool_.push_back(output->vfxOnTarget());
    } else if (const auto* looks = dynamic_cast<const EntityClassVfxTemplate*>(&record)) {
        toPool_.insert(toPool_.end(), {looks->vfxDeath(), looks->vfxFallDeath()});
    } else if (const auto* entity = dynamic_cast<const EntityTemplate*>(&record)) {
        const bool isHero = dynamic_cast<const CharacterEntityTemplate*>(entity);
        // Heroes stay out of the pool because WorldView makes a new object for each of them.
        if (!isHero) toPool_.push_back(entity->prototype());
    } else if (const auto* gear = dynamic_cast<const GearTemplate*>(&record)) {
        for (const auto& ultimate : gear->ultimate) toPool_.push_back(ultimate->activateVfx());
    }
}

void WorldViewPreloader::Draw(const SceneObject& prototype) {
    std::vector<MeshDrawable*> drawables;
    prototype.FindAll(drawables, SceneObject::Search::All);
    for (const MeshDrawable* each : drawables) {
        // Prototypes often share meshes, so each mesh is listed once, with the material of the
        // drawable that came first.
        if (each->mesh && drawn_.insert(each->mesh.get()).second) picture_->shown.push_back(each);
    }
}

Routine WorldViewPreloader::PreloadTask() {
    Logger::Info("WorldViewPreload started");
    const double start = Milliseconds();
    const GameplaySettings& settings = world_->Setup.Gameplay;
    picture_ = &GetEngine().Create("FirstPicture", &Object()).Add<FirstPicture>();
    int pictures = 1;
    co_await NextFrame{};
    WalkRecords(Roots(), [this](const ProtoItem& record) { Collect(record); });

    int loaded = 0;
    // Null counts as known from the start, so empty entries are skipped along with duplicates.
    std::unordered_set<const ScenoAsset*> known{nullptr};
    const bool pools = settings.maxPrePoolCount > 0;
    // The order matters: an asset in both lists is met first among those to pool, and its second
    // entry is then passed over.
    for (const auto* assets : {&toPool_, &toLoad_}) {
        for (const ScenoAsset* asset : *assets) {
            if (!known.insert(asset).second) continue;
            // With pooling switched off the count is zero, and the asset is just loaded like the
            // rest.
            const int count = pools && assets == &toPool_ ? settings.minPrePoolCount : 0;
            const SceneObject* prototype =
                count > 0 ? pool_->PrePool(asset, count, count) : assets_->Load<SceneObject>(asset);
            if (prototype) Draw(*prototype);
            // Assets without a prototype count too. Twenty assets pause after the 9th and the
            // 18th, which makes three pictures, and the log adds one for the closing frame.
            if (++loaded % kMostInAPicture != 0) continue;
            ++pictures;
            co_await NextFrame{};
            // Cleared only after the frame has passed, or the batch would never have been drawn.
            picture_->shown.clear();
        }
    }
    // The last batch is mostly smaller than nine and has had no frame yet; it gets one here before
    // the picture goes.
    co_await NextFrame{};
    picture_->Object().Destroy();
    Logger::Info("WorldViewPreload done after " +
                 AddCommasToInt(static_cast<int>(std::lround(Milliseconds() - start))) +
                 "ms over " + std::to_string(pictures + 1) + " frames: " + std::to_string(loaded) +
                 " assets");
}

}  // namespace grindle
