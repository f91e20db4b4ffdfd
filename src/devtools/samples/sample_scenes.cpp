/*
 * Registers the components that the samples use and adds two scenes to the engine, each as a
 * function that copies a prototype below a fresh root object. Both functions keep a reference to
 * the prototypes, which must therefore outlive them.
 */
#include "devtools/samples/sample_scenes.h"

#include "devtools/leveleditor/old_level_editor_nodes.h"
#include "devtools/samples/character_load_test.h"
#include "devtools/samples/effect_browser.h"
#include "engine/frame/engine.h"
#include "engine/prototypes/prototypes.h"

namespace grindle {
namespace {

// A scene of its own, with the prototype in it.
std::unique_ptr<SceneObject> Build(const char* name, const SceneObject& prototype) {
    auto scene = std::make_unique<SceneObject>(name);
    prototype.Copy().release()->SetParent(scene.get(), false);
    return scene;
}

}  // namespace

void RegisterSampleComponents(Prototypes& prototypes) {
    prototypes.Register<CharacterLoadTest, EffectBrowser, BackdropSwitch>();
    prototypes
        .Register<OldLvlBasicNode, OldLvlObjective, OldLvlOnEntityAbility, OldLvlSpawnEntity>();
}

void AddSampleScenes(Engine& engine, Prototypes& prototypes, std::vector<std::string> effects) {
    RegisterSampleComponents(prototypes);
    for (std::string& effect : effects) effect = "effects/" + effect;
    engine.scenes.Add(kCharacterLoadTest, [&] {
        return Build(kCharacterLoadTest, *prototypes.Find("devtools/characters"));
    });
    // The list is moved into the function, as the parameter is gone once AddSampleScenes returns.
    engine.scenes.Add(kEffectBrowser, [&, effects = std::move(effects)] {
        auto scene = Build(kEffectBrowser, *prototypes.Find("devtools/effects"));
        // Offered before the scene is handed over, since the browser builds its buttons from this
        // list when it wakes.
        scene->FindFirst<EffectBrowser>()->Offer(prototypes, effects);
        return scene;
    });
}

}  // namespace grindle
