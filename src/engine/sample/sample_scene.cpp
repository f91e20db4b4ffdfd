/*
 * Instantiates the fight and fills in what the table of heroes leaves open: the object in the
 * scene and a portrait. Each portrait comes from a second copy of the hero with a camera of its
 * own, and layers keep these copies out of the main view. The names in the table must match
 * objects in the scene prototype, because the lookup is used without a check.
 */
#include "engine/sample/sample_scene.h"

#include "engine/animation/animator.h"
#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "engine/render/palette.h"
#include "engine/render/stage/camera.h"
#include "engine/render/stage/mesh_drawable.h"

namespace grindle {
namespace {

constexpr int kPortraitLayer = 1;

// A hero apart from the others, with a camera that draws nothing but them into a texture.
std::shared_ptr<Texture> TakePortrait(Engine& engine, SampleContent& content,
                                      const SampleHero& hero, float place) {
    // The copies share one layer, so layers alone cannot tell them apart; their distance along x
    // does.
    SceneObject& stand =
        engine.Instantiate(content.Find(hero.prototype), {place, 0, -100}, FromEuler({0, 180, 0}));
    stand.layer = kPortraitLayer;
    const Colour side = hero.foe ? palette::kFoe : palette::kFriend;
    stand.Get<SkinnedMeshRenderer>()->OwnMaterial().colour = side;

    // The camera is a child of the stand and placed in its local space, so it keeps the same view
    // of the hero wherever the stand is.
    SceneObject& eye = engine.Create("camera", &stand);
    eye.transform.SetLocal({{0.5f, 1.7f, 2.6f}, FromEuler({6, 191, 0})});
    auto& camera = eye.Add<Camera>();
    // Layers are a bit mask: layer 1 gives 1 << 1 = 2.
    camera.layers = 1u << kPortraitLayer;
    camera.lens.fieldOfView = 30;
    camera.background = side.Shaded(0.55f);
    camera.target = std::make_shared<Texture>(160, 160);
    return camera.target;
}

}  // namespace

std::vector<SampleHero> BuildSampleScene(Engine& engine, SampleContent& content) {
    std::vector<SampleHero> heroes = {
        {"Juno", "sample/ranger", false, 0, 0.85f}, {"Brakk", "sample/bruiser", false, 1, 0.5f},
        {"Sable", "sample/mage", false, 0, 1},      {"Otto", "sample/ranger", true, 1, 0.7f},
        {"Grumm", "sample/bruiser", true, 1, 0.3f}, {"Vesper", "sample/mage", true, 0, 0.95f},
    };
    SceneObject& scene = engine.Instantiate(content.Find("sample/scene"));
    for (SampleHero& hero : heroes) {
        hero.object = scene.FindInChildren(hero.name);
        hero.object->Get<Animator>()->SetFloat("moveForward", hero.pace);
        // The position in the list times 10: Sable, at index 2, stands at x = 20. This needs the
        // reference into the vector, not a copy of the hero.
        const auto place = static_cast<float>(10 * (&hero - heroes.data()));
        hero.portrait = TakePortrait(engine, content, hero, place);
    }
    // The complement of the portrait mask: every layer but that one.
    engine.stage.MainCamera()->layers = ~(1u << kPortraitLayer);
    return heroes;
}

}  // namespace grindle
