/*
 * Loads assets by id from resources held in memory and checks what comes back as a prototype,
 * component, texture or sprite. An id is looked up under "Managed/", and ids under "icons/" are
 * found in the icon sheet. Direct loads answer at once, while queued ones call back as the engine
 * runs frames.
 */
#include "scenekit/assets/tessel_asset_loader.h"

#include <gtest/gtest.h>

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/prototypes/prototypes.h"
#include "engine/render/stage/camera.h"
#include "engine/ui/graphics/icon_sheet.h"
#include "foundation/files/write_file_safely.h"
#include "support/captured_log.h"
#include "support/memory_resources.h"
#include "support/temporary_folder.h"

namespace grindle {
namespace {

std::string FileOf(const Image& image) {
    const TemporaryFolder folder;
    WritePng(image, folder / "image.png");
    const auto bytes = ReadWholeFile(folder / "image.png").value();
    return {bytes.begin(), bytes.end()};
}

class TesselAssetLoaderTest : public testing::Test {
  protected:
    TesselAssetLoaderTest() {
        prototypes.Register<Camera>();
        scope->BindInstance<const ResourceStore>(resources);
        scope->BindInstance(prototypes);
        scope->BindInstance<const IconSheet>(icons);
        // The loader gets its stores from the scope, so all three must be bound before it is
        // injected.
        scope->Inject(loader);
    }
    static const ScenoAsset* Asset(const char* id) {
        // There is one asset, renamed by each call, so pointers from earlier calls show the new id
        // too. Tests that queue several loads depend on the loader taking the id before LoadAsync
        // returns.
        static ScenoAsset asset;
        asset.id = id;
        return &asset;
    }

    MemoryResources resources;
    Prototypes prototypes{resources};
    IconSheet icons{IconSheet::Pack({Image(8, 8), 8, {{"coin", {0, 0}}}})};
    Engine engine;
    std::shared_ptr<Container> scope = std::make_shared<Container>();
    TesselAssetLoader& loader = engine.Create("loader").Add<TesselAssetLoader>();
};

TEST_F(TesselAssetLoaderTest, GivesWhatIsWantedOfAnAsset) {
    resources.texts = {
        {"Managed/eye", R"({"Camera": {}})"},
        {"Managed/sky", FileOf(Image(4, 2, {10, 20, 30}))},
        {"Managed/skyAlpha", FileOf(Image(2, 1, {99, 99, 99}))},
    };
    EXPECT_EQ(loader.Load<SceneObject>(Asset("eye")), prototypes.Find("eye"));
    EXPECT_EQ(&loader.Load<Camera>(Asset("eye"))->Object(), prototypes.Find("eye"));
    EXPECT_EQ(loader.Load<Texture>(Asset("eye")), nullptr);

    const auto sky = loader.Load<Texture>(Asset("sky"));
    ASSERT_TRUE(sky);
    // The alpha picture is half the size, 2 by 1, and is stretched over the 4 by 2 colours; its
    // grey of 99 becomes the alpha.
    EXPECT_EQ(sky->Pixels().At(3, 1), Colour32(10, 20, 30, 99));
    EXPECT_EQ(loader.Load<Sprite>(Asset("sky"))->texture, sky) << "it is composed once";
    EXPECT_TRUE(loader.Load<Sprite>(Asset("icons/coin")));
}

TEST_F(TesselAssetLoaderTest, WhatIsMissingOrBrokenIsEmpty) {
    resources.texts = {{"Managed/bad", R"({"Eye": {}})"}, {"Managed/noise", "noise"}};
    CapturedLog log;
    EXPECT_FALSE(loader.Load(nullptr));
    for (const char* id : {"", "none", "../none", "icons/none"}) {
        EXPECT_FALSE(loader.Load(Asset(id))) << id;
    }
    // Missing assets are not reported; the log is for those that are there but cannot be read.
    EXPECT_EQ(log.Take(), "");
    EXPECT_FALSE(loader.Load(Asset("bad")));
    EXPECT_EQ(log.Take(), "Asset bad Prototype bad, bad: there is no component Eye.\n");
    // A picture that cannot be decoded still gives a texture, one pixel wide.
    EXPECT_EQ(loader.Load<Texture>(Asset("noise"))->Width(), 1);
    EXPECT_EQ(log.Take(), "Asset Invalid JPEG data\n");
}

TEST_F(TesselAssetLoaderTest, CallsBackOnceInALaterFrame) {
    resources.texts = {{"Managed/eye", R"({"Camera": {}})"}};
    std::vector<SceneObject*> got;
    const auto keep = [&](const LoadedAsset& asset) { got.push_back(asset.prototype); };
    EXPECT_EQ(loader.LoadAsync(nullptr, keep), nullptr);
    // With no asset the callback runs inside LoadAsync; the other two requests wait for a frame.
    EXPECT_EQ(got.size(), 1u);
    loader.LoadAsync(Asset("eye"), keep);
    loader.LoadAsync(Asset("none"), keep);
    EXPECT_EQ(got.size(), 1u);
    engine.RunFrame(0.1);
    engine.RunFrame(0.1);
    EXPECT_EQ(got, (std::vector<SceneObject*>{nullptr, prototypes.Find("eye"), nullptr}));
}

TEST_F(TesselAssetLoaderTest, ReadsOnePictureAFrame) {
    resources.texts = {{"Managed/sky", FileOf(Image(1, 1))}, {"Managed/sea", FileOf(Image(1, 1))}};
    int got = 0;
    for (const char* id : {"sky", "sea", "sky"}) {
        loader.LoadAsync(Asset(id), [&](const LoadedAsset&) { ++got; });
    }
    std::vector<int> counts;
    for (int i = 0; i < 5; ++i) {
        engine.RunFrame(0.1);
        counts.push_back(got);
    }
    EXPECT_EQ(counts.back(), 3);
    // The counts are running totals, so neighbours may differ by one at most. The second request
    // for sky gets a callback of its own.
    for (size_t i = 1; i < counts.size(); ++i) EXPECT_LE(counts[i] - counts[i - 1], 1);
}

}  // namespace
}  // namespace grindle
