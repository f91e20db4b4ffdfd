/*
 * Builds what is seen of a level's arena: one mesh for blocks, floor and ground, then audience,
 * scenery, litter, sky and sun around it. A plan derived from the level's layout and the look
 * found on the arena's prototype feed nearly all of these steps. Two layers of their own let a
 * camera leave out the sky or the darkest surroundings.
 */
#include "worldview/arena/arena.h"

#include "config/gameplay/levels.h"
#include "engine/frame/engine.h"
#include "engine/prototypes/prototypes.h"
#include "engine/render/mesh/mesh_builder.h"
#include "engine/render/stage/camera.h"
#include "engine/render/stage/mesh_drawable.h"
#include "engine/render/stage/world_sprites.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/game_world_utils.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/level/world_layout.h"
#include "simulation/spatial/circle_shape.h"
#include "worldview/arena/arena_blocks.h"
#include "worldview/arena/arena_floor.h"
#include "worldview/arena/arena_litter.h"
#include "worldview/arena/arena_look.h"
#include "worldview/arena/arena_plan.h"
#include "worldview/arena/arena_scenery.h"
#include "worldview/arena/arena_sun.h"
#include "worldview/arena/arena_surroundings.h"
#include "worldview/arena/audience.h"
#include "worldview/arena/worn_paths.h"

namespace grindle {
namespace {

// Layers of what only some cameras see.
constexpr int kSkyLayer = 20;
// Serves as a bit number in the cameras' masks, so it has to stay below 32 and differ from the
// sky's.
constexpr int kFarLayer = 21;

std::vector<float> ViewsInto(const GameWorld& world) {
    std::vector<float> views;
    for (const CircleShape* gate : world.Layout->TeamSpawnPoints().All()) {
        views.push_back(gate->TriggerRotation.FloatValue());
    }
    return views;
}

// The surroundings are darkened: the fight is to be the brightest thing.
void DarkenSurroundings(const ArenaPlan& plan, const ArenaLook& look, const SceneObject& arena) {
    constexpr float kFar = 0.14f;   // as dark as this, nobody misses it from the floor
    constexpr float kDark = 0.25f;  // as dark as this, nobody misses soft shadows
    std::vector<MeshDrawable*> parts;
    for (SceneObject* thing : arena.Children()) {
        // Judged once for each direct child, so all parts of a thing get the same darkness.
        const glm::vec3 place = thing->transform.Position();
        const float night = NightAt(plan, {place.x, place.z});
        if (night <= 0) continue;
        // A night of 0.1 only tints a thing, 0.2 also moves it to the far layer, and 0.3 takes its
        // floor shadow as well.
        if (night > kFar) SetLayerAndChildLayers(thing, kFarLayer);
        auto* shadow = thing->Get<FloorShadow>();
        if (shadow && night > kDark) shadow->SetEnabled(false);
        thing->FindAll(parts);
        for (MeshDrawable* part : parts) {
            part->OwnMaterial().flashColour = look.night.WithAlpha(night);
        }
    }
}

}  // namespace

void BuildArena(const GameWorld& world, Prototypes& prototypes, SceneObject& parent) {
    const LevelSceneTemplate* scene = world.Setup.Level.scene();
    const WorldLayoutTemplate* layout = GameWorldUtils::GetLayout(scene);
    // Without a layout nothing is created at all.
    if (!layout) return;
    Engine& engine = *parent.GetEngine();
    const SceneObject* own = prototypes.Find("arenas/" + scene->id);
    // A level without an arena of its own gets the plain one, which therefore has to be
    // registered. Either one must carry an ArenaLook.
    SceneObject& arena = engine.Instantiate(own ? *own : *prototypes.Find("arenas/plain"), &parent);
    const auto& look = *arena.Get<ArenaLook>();
    const ArenaPlan plan = PlanOf(*layout, ViewsInto(world));
    const WornPaths paths(world);

    MeshBuilder mesh;
    BuildBlocks(plan, look, mesh);
    ArenaFloor(plan, look, paths).Build(mesh);
    BuildGround(plan, look, mesh);

    arena.Add<Audience>().TakeSeats(plan, look);
    PlaceScenery(plan, look, arena);
    // Goes over the children the arena has at this moment, so it must follow the scenery. What is
    // added below, such as the sky, is not darkened.
    DarkenSurroundings(plan, look, arena);
    PlaceOnBlocks(plan, look, arena);
    PlaceLitter(plan, look, paths, arena);
    // Built only after blocks, floor and ground have all added their part.
    arena.Add<MeshRenderer>().mesh = mesh.Build();

    SceneObject& sky = engine.Create("sky", &arena);
    sky.layer = kSkyLayer;
    auto& drawn = sky.Add<MeshRenderer>();
    drawn.mesh = BuildSky(look);
    drawn.material->shader = Shader::Sky;
    AddArenaSun(parent);
}

void LookFromAbove(Camera& camera) {
    camera.background = palette::kNight;
    // Clears the sky's bit alone; the plain background shows in its place, and the far layer stays
    // visible from above.
    camera.layers &= ~(1u << kSkyLayer);
}

void LookFromFloor(Camera& camera) {
    // The look is found only once an arena has been built. Before that the camera keeps its
    // background, but still loses the far layer.
    const auto* look = camera.GetEngine().scenes.FindFirst<ArenaLook>();
    if (look) camera.background = look->sky;
    camera.layers &= ~(1u << kFarLayer);
}

}  // namespace grindle
