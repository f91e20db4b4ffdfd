/*
 * Turns canisters on and off and checks the stage's list of lightmaps along with the index each
 * renderer gets into it. Additive canisters append their lightmaps and hold on to those places,
 * while a replacing one puts its own list in their stead. Conflicts between canisters are seen
 * through the captured log.
 */
#include "scenekit/lighting/lightmap_canister.h"

#include <gtest/gtest.h>

#include "engine/frame/engine.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

using Textures = std::vector<std::shared_ptr<Texture>>;

class LightmapCanisterTest : public testing::Test {
  protected:
    // A canister that is off, with so many lightmaps and a renderer "lamp/bulb" in the last of
    // them.
    LightmapCanister& Make(const char* name, int lightmaps) {
        SceneObject& object = engine.Create(name);
        // The object is off before the canister is added, so nothing is applied until a test has
        // filled it in and turns it on.
        object.SetActive(false);
        SceneObject& bulb = engine.Create("bulb", &engine.Create("lamp", &object));
        bulb.Add<MeshRenderer>();
        auto& canister = object.Add<LightmapCanister>();
        for (int i = 0; i < lightmaps; ++i) {
            canister.lighting.lightmaps.push_back(std::make_shared<Texture>(1, 1));
        }
        // There is no "lamp/shade" in the tree: an entry without a renderer is passed over without
        // a word in the log.
        canister.meshLightmapData = {
            {.rendererPath = "lamp/bulb", .lightmapIndex = lightmaps - 1},
            {.rendererPath = "lamp/shade"},
        };
        return canister;
    }
    static int IndexOfBulb(const LightmapCanister& canister) {
        return canister.Object().FindPath("lamp/bulb")->Get<MeshRenderer>()->lightmapIndex;
    }
    const Textures& Lightmaps() { return engine.stage.lighting.lightmaps; }

    // Declared before the engine and so destroyed after it, which keeps the log captured while the
    // engine goes down.
    CapturedLog log;
    Engine engine;
};

TEST_F(LightmapCanisterTest, AdditiveOnesKeepTheirPlaces) {
    LightmapCanister& first = Make("first", 2);
    LightmapCanister& second = Make("second", 3);
    const Textures own = first.lighting.lightmaps;
    first.Object().SetActive(true);
    second.Object().SetActive(true);
    EXPECT_EQ(Lightmaps().size(), 5u);
    EXPECT_EQ(IndexOfBulb(first), 1);
    // The first canister takes two places, so the last of the second's three lightmaps is at 2 + 2
    // = 4.
    EXPECT_EQ(IndexOfBulb(second), 4);
    second.Object().SetActive(false);
    second.Object().SetActive(true);
    EXPECT_EQ(Lightmaps().size(), 5u);
    EXPECT_EQ(log.Take(), "");

    second.Object().DestroyNow();
    // The places are emptied and not removed, as closing a gap would shift the indices of
    // canisters that came later.
    EXPECT_EQ(Lightmaps(), (Textures{own[0], own[1], nullptr, nullptr, nullptr}));

    LightmapCanister& other = Make("other", 1);
    first.SetEnabled(false);
    other.lighting.lightmapsMode = LightmapsMode::Directional;
    Make("plain", 1).Object().SetActive(true);
    other.Object().SetActive(true);
    EXPECT_EQ(log.Take(),
              "21002 Conflicting lightmap modes with existing LightmapCanister: Directional vs "
              "Plain.\n");
}

TEST_F(LightmapCanisterTest, AReplacingOneTakesOver) {
    LightmapCanister& first = Make("first", 2);
    LightmapCanister& second = Make("second", 1);
    second.additive = false;
    second.applyAmbient = true;
    second.lighting.ambientLight = Colour::Hex(0x123456);
    first.Object().SetActive(true);
    second.Object().SetActive(true);
    EXPECT_EQ(
        log.Take(),
        "21002 Detected multiple lightmap canisters in the same scene: first "
        "(LightmapCanister) and second (LightmapCanister) perhaps turn on 'additive' mode?\n");
    EXPECT_EQ(Lightmaps(), second.lighting.lightmaps);
    EXPECT_EQ(engine.stage.lighting.ambientLight, Colour::Hex(0x123456));

    // Capturing takes over the stage's lightmaps, which are the second's by now, and the empty
    // argument leaves no renderer entries.
    first.Capture({});
    EXPECT_EQ(first.lighting.lightmaps, second.lighting.lightmaps);
    EXPECT_TRUE(first.meshLightmapData.empty());
    second.Object().SetActive(false);
    EXPECT_TRUE(Lightmaps().empty());
}

}  // namespace
}  // namespace grindle
