/*
 * Opens the sample scenes in a running engine, uses their buttons the way a pointer would, and
 * checks what the scenes then show. The fixture registers components and scenes first. Open then
 * loads a scene and runs it briefly before a test gets hold of its main component. The last test
 * needs no scene and builds its objects directly in the engine.
 */
#include <gtest/gtest.h>

#include "devtools/samples/character_load_test.h"
#include "devtools/samples/effect_browser.h"
#include "devtools/samples/sample_scenes.h"
#include "engine/frame/engine.h"
#include "engine/prototypes/prototypes.h"
#include "foundation/platform/packed_resources.h"
#include "match/match_components.h"
#include "worldview/views/parts/effect_delays.h"

namespace grindle {
namespace {

class SamplesTest : public testing::Test {
  protected:
    SamplesTest() {
        RegisterMatchComponents(prototypes);
        AddSampleScenes(engine, prototypes, effects);
    }
    template <class T>
    T& Open(const char* scene) {
        engine.scenes.Load(scene);
        Run(0.1);
        // The scene must contain a T, as the pointer is dereferenced unchecked.
        return *engine.scenes.FindFirst<T>();
    }
    void Run(double seconds) {
        // Time passes in steps of 0.05, so 0.1 seconds are two frames. Rounding in the sum can add
        // one frame to longer times, so tests should not rely on an exact count.
        for (double time = 0; time < seconds; time += 0.05) engine.RunFrame(0.05);
    }

    // The order matters: effects and prototypes are made from resources, and the engine, declared
    // last, is destroyed before all of them.
    const PackedResources resources;
    const std::vector<std::string> effects = resources.KeysIn("Managed/effects/");
    Prototypes prototypes{resources};
    Engine engine;
};

TEST_F(SamplesTest, HeroesFillTheFloorRowByRow) {
    auto& test = Open<CharacterLoadTest>(kCharacterLoadTest);
    test.maxX = 100;
    test.spacing = 5;
    // With places from 0 to 100 in steps of 5, a row takes 21 heroes. The one with index 20 stands
    // at the end of the first row, and the 22nd begins the next.
    for (int i = 0; i < 22; ++i) test.Add();
    ASSERT_EQ(test.root->Children().size(), 22u);
    EXPECT_EQ(test.root->Children()[20]->transform.Local().position, glm::vec3(100, 0, 0));
    EXPECT_EQ(test.root->Children()[21]->transform.Local().position, glm::vec3(0, 0, 5));
    test.toggleAnimation->clicked.Dispatch();
    test.SwitchCharacter();
    Run(1.1);
    EXPECT_EQ(test.root->Children().size(), 22u);
    // A find that returns 0 means that the text begins like this; what follows is left open.
    EXPECT_EQ(test.displayText->Text().find("Animation: ALL BONES, \nCount: 22\n"), 0u);
    test.RemoveAll();
    Run(0.1);
    EXPECT_TRUE(test.root->Children().empty());
}

// An error in the log fails the test.
TEST_F(SamplesTest, EveryEffectOfTheGameCanBeSeen) {
    auto& browser = Open<EffectBrowser>(kEffectBrowser);
    // Guards against an empty list, for which the loop below would pass without showing anything.
    ASSERT_GT(effects.size(), 20u);
    std::vector<EffectButton*> buttons;
    browser.grid->FindAll(buttons);
    ASSERT_EQ(buttons.size(), effects.size());
    for (EffectButton* button : buttons) {
        button->OnPointerEnter({});
        EXPECT_EQ(browser.tooltip->Text(), button->effect);
        button->OnClick({});
    }
    // All effects were started together and now get three seconds, so errors that come up only
    // while they play are logged within the test.
    Run(3);
    auto& backdrop = *engine.scenes.FindFirst<BackdropSwitch>();
    backdrop.OnClick({});
    EXPECT_FALSE(backdrop.backdrop->Active());
    backdrop.OnClick({});
    EXPECT_TRUE(backdrop.backdrop->Active());
}

TEST_F(SamplesTest, PartsOfAnEffectCanWaitAndEnd) {
    SceneObject& effect = engine.Create("effect");
    auto& sparks = effect.Add<ParticleSystem>();
    // Looping with a high rate would make the particles play from the start, so only the delay can
    // hold them back.
    sparks.style.looping = true;
    sparks.style.rate = 100;
    auto& delay = effect.Add<RandomEmitDelay>();
    // The empty entry must be skipped without harm.
    delay.delayParticles = {&sparks, nullptr};
    // So short a frame leaves the delay running. After 2.1 more seconds it must be over, whatever
    // length was drawn.
    engine.RunFrame(0.001);
    EXPECT_FALSE(sparks.Playing());
    Run(2.1);
    EXPECT_TRUE(sparks.Playing());

    // This object is no part of the engine and serves as a pattern; its instance is what lives and
    // dies.
    SceneObject mortal("mortal");
    mortal.Add<DeadTime>().deadTime = 1;
    // The weak pointer turns empty when the object is destroyed. It does so between 0.8 and 1.2
    // seconds, around the deadTime of 1.
    const Weak<SceneObject> placed = &engine.Instantiate(mortal);
    Run(0.8);
    EXPECT_TRUE(placed);
    Run(0.4);
    EXPECT_FALSE(placed);
}

}  // namespace
}  // namespace grindle
